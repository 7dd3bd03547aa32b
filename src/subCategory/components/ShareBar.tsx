import { scope } from '#/appConfig/scope'
import { useNotifier } from '#/core/ChangeNotifier'
import { AffiliateShareModal } from '#/core/components/AffiliateShareModal'
import { Environment } from '#/core/settings'
import { type Pages, pages } from '#/routes/pages'
import styles from './ShareBar.module.css'

type Shared = 'SubCategoriePage' | 'SubCategorieProductsPage' | 'SectorProductsPage'

/** With which an active affiliate passes on a page of the catalogue; its link ends in their code. */
export function ShareBar<Name extends Shared>({ page, params }: { page: Name; params: Pages[Name] }) {
  const { user } = useNotifier(scope.userController)
  if (!user?.isAffiliate || !params.slug) return null
  const address = pages[page].address(params)
  return (
    <div className={styles.place}>
      <AffiliateShareModal link={`${Environment.storeWebAddress}${address}/${encodeURIComponent(user.affiliatePartnerId)}`} />
    </div>
  )
}
