import { useUser } from '#/appConfig/useScope'
import { AffiliateShareModal } from '#/core/components/AffiliateShareModal'
import { Environment } from '#/core/settings'
import { buildAddress } from '#/routes/address'
import type { Pages } from '#/routes/pages'
import styles from './ShareBar.module.css'

type Shared = 'SubCategoriePage' | 'SubCategorieProductsPage' | 'SectorProductsPage'

/** With which an active affiliate passes on a page of the catalogue; its link ends in their code. */
export function ShareBar<Name extends Shared>({ page, params }: { page: Name; params: Pages[Name] }) {
  const { user, isAffiliate } = useUser()
  if (!isAffiliate || !params.slug) return null
  const address = buildAddress(page, params)
  const code = user?.affiliatePartnerId ?? ''
  return (
    // its room is taken before it is known whose link it is, or it would push the products down
    <div className={styles.place} data-is-empty={!code}>
      <AffiliateShareModal link={`${Environment.storeWebAddress}${address}/${encodeURIComponent(code)}`} />
    </div>
  )
}
