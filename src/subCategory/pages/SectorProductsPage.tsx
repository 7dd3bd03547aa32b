/*
 * Shows the products of one sector within a sub-category. The three ids from the route select what
 * the controller requests, the title goes to the listing, and the share bar receives the route's
 * parameters unchanged.
 */
import { useController } from '#/core/ChangeNotifier'
import type { Pages } from '#/routes/pages'
import { ProductListing } from '../components/ProductListing'
import { ShareBar } from '../components/ShareBar'
import { SectorProductsController } from '../controllers/SectorProductsController'

export function SectorProductsPage(params: Pages['SectorProductsPage']) {
  const { categoryId, subCategoryId, sectorId, title } = params
  const controller = useController(() => new SectorProductsController(categoryId, subCategoryId, sectorId))
  return (
    <ProductListing controller={controller} title={title}>
      <ShareBar page="SectorProductsPage" params={params} />
    </ProductListing>
  )
}
