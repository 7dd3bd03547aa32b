/*
 * Shows the products of one sub-category. If the route carries `firstPage`, a request already
 * under way, it is handed to the controller along with the ids; without it, for example after
 * opening a link, the controller gets undefined.
 */
import { useController } from '#/core/ChangeNotifier'
import type { Pages } from '#/routes/pages'
import { ProductListing } from '../components/ProductListing'
import { ShareBar } from '../components/ShareBar'
import { SubCategoryProductsController } from '../controllers/SubCategoryProductsController'

export function SubCategorieProductsPage(params: Pages['SubCategorieProductsPage']) {
  const { categoryId, subCategoryId, title, firstPage } = params
  const controller = useController(() => new SubCategoryProductsController(categoryId, subCategoryId, firstPage))
  return (
    <ProductListing controller={controller} title={title}>
      <ShareBar page="SubCategorieProductsPage" params={params} />
    </ProductListing>
  )
}
