import { useUser } from '#/appConfig/useScope'
import { AffiliateShareModal } from '#/core/components/AffiliateShareModal'
import { Environment } from '#/core/settings'
import { buildPageAddress } from '#/routes/address'
import type { Pages } from '#/routes/pages'
import styles from './ShareBar.module.css'

type ShareablePage = 'SubCategoriePage' | 'SubCategorieProductsPage' | 'SectorProductsPage'

/** Lets affiliates share a link to this page, because they earn money on purchases through it. Hidden for other customers. */
export function ShareBar<Name extends ShareablePage>({ page, params }: { page: Name; params: Pages[Name] }) {
  const { user, isAffiliate } = useUser()
  if (!isAffiliate || !params.slug) return null
  const address = buildPageAddress(page, params)
  const code = user?.affiliatePartnerId ?? ''
  return (
    // until the affiliate's code is loaded, the bar is invisible but takes up its space, so that the products don't jump
    <div className={styles.place} data-is-empty={!code}>
      <AffiliateShareModal link={`${Environment.storeWebAddress}${address}/${encodeURIComponent(code)}`} />
    </div>
  )
}
