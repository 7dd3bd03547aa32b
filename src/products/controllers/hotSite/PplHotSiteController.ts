import { scope } from '#/appConfig/scope'
import { Loaded } from '#/core/Loaded'
import { readCollection, watchCollection } from '#/platform/documentStore'
import { PPLProductModel } from '#/products/models/hotSite/PPLProductModel'
import { clickOnProductPPL, productsPlace } from '#/products/repository/hotSites'
import { push } from '#/routes/stack'

/** The products of one exclusive-price hot site, as the store changes them. */
export class PplHotSiteController extends Loaded<PPLProductModel[]> {
  #stop?: () => void

  constructor(readonly id: string) {
    super(async () => {
      const { value: documents, failure } = await readCollection(productsPlace(id))
      if (failure) return { failure }
      this.#watch()
      return { value: PPLProductModel.fromDocuments(documents) }
    })
  }

  override dispose() {
    this.#stop?.()
    super.dispose()
  }

  #watch() {
    if (this.isDisposed) return
    this.#stop ??= watchCollection(productsPlace(this.id), documents => {
      this.value = PPLProductModel.fromDocuments(documents)
      this.notifyListeners()
    })
  }

  /** Opens a product with the code of its exclusive price. */
  open({ ppl }: PPLProductModel) {
    void clickOnProductPPL(this.id, ppl, scope.userController.user?.idClient)
    void push('ProductDetailPage', { productId: 0, pplCode: ppl })
  }
}
