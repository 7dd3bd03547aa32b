import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import { fetchCollection, watchCollection } from '#/platform/documentStore'
import { PPLProductModel } from '#/products/models/hotSite/PPLProductModel'
import { clickOnProductPPL, getProductsPath } from '#/products/repository/hotSites'
import { push } from '#/routes/stack'

/**
 * The products of a hot site: a page with the exclusive prices of one campaign. If the store changes a product while the page is
 * open, the page shows the change within seconds.
 */
export class PplHotSiteController extends Loader<PPLProductModel[]> {
  #stopListening?: () => void

  constructor(readonly id: string) {
    super(async () => {
      const { value: documents, failure } = await fetchCollection(getProductsPath(id))
      if (failure) return { failure }
      this.#watchProducts()
      return { value: PPLProductModel.fromDocuments(documents) }
    })
  }

  override dispose() {
    this.#stopListening?.()
    super.dispose()
  }

  #watchProducts() {
    const isWatching = !!this.#stopListening
    if (isWatching || this.isDisposed) return
    this.#stopListening = watchCollection(getProductsPath(this.id), documents => {
      this.value = PPLProductModel.fromDocuments(documents)
      this.notifyListeners()
    })
  }

  openProduct({ ppl }: PPLProductModel) {
    // reports the tap to the store, which counts the taps on each product
    void clickOnProductPPL(this.id, ppl, scope.userController.user?.idClient)
    // the product's id isn't needed, because the service finds the product by the code of its exclusive price
    void push('ProductDetailPage', { productId: 0, pplCode: ppl })
  }
}
