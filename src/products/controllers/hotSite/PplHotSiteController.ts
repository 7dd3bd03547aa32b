import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import { fetchCollection, watchCollection } from '#/platform/documentStore'
import { PPLProductModel } from '#/products/models/hotSite/PPLProductModel'
import { clickOnProductPPL, getProductsPath } from '#/products/repository/hotSites'
import { push } from '#/routes/stack'

/** The products of a hot site: a page with the exclusive prices of one campaign. Updates them while the page is open. */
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
    if (this.isDisposed) return
    this.#stopListening ??= watchCollection(getProductsPath(this.id), documents => {
      this.value = PPLProductModel.fromDocuments(documents)
      this.notifyListeners()
    })
  }

  /** Counts the tap, and opens the product's page. The service finds the product by the code of its price, so the id is 0. */
  openProduct({ ppl }: PPLProductModel) {
    void clickOnProductPPL(this.id, ppl, scope.userController.user?.idClient)
    void push('ProductDetailPage', { productId: 0, pplCode: ppl })
  }
}
