import { useUser } from '#/appConfig/useScope'
import { AffiliateShareModal } from '#/core/components/AffiliateShareModal'
import { Environment } from '#/core/settings'
import { addressOf } from '#/routes/address'
import type { Pages } from '#/routes/pages'
import styles from './ShareBar.module.css'

type Shared = 'SubCategoriePage' | 'SubCategorieProductsPage' | 'SectorProductsPage'

/** With which an active affiliate passes on a page of the catalogue; its link ends in their code. */
export function ShareBar<Name extends Shared>({ page, params }: { page: Name; params: Pages[Name] }) {
  const { user } = useUser()
  if (!user?.isAffiliate || !params.slug) return null
  const address = addressOf(page, params)
  return (
    <div className={styles.place}>
      <AffiliateShareModal link={`${Environment.storeWebAddress}${address}/${encodeURIComponent(user.affiliatePartnerId)}`} />
    </div>
  )
}
