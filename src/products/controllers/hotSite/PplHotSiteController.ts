import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { readCollection, type StoredDocument, watchCollection } from '#/platform/documentStore'
import { PPLProductModel } from '#/products/models/hotSite/PPLProductModel'
import { clickOnProductPPL, productsPlace } from '#/products/repository/hotSites'
import { push } from '#/routes/stack'

/** The products of one exclusive-price hot site, as the store changes them. */
export class PplHotSiteController extends ChangeNotifier {
  products: PPLProductModel[] = []
  isLoading = false
  hasFailed = false
  #stop: (() => void) | undefined

  constructor(readonly id: string) {
    super()
    void this.load()
  }

  override dispose() {
    this.#stop?.()
    super.dispose()
  }

  load = () =>
    this.during('isLoading', async () => {
      const documents = await readCollection(productsPlace(this.id)).catch(() => undefined)
      this.hasFailed = !documents
      if (!documents || this.isDisposed) return
      this.#show(documents)
      this.#stop ??= watchCollection(productsPlace(this.id), this.#show)
    })

  #show = (documents: StoredDocument[]) => {
    this.products = PPLProductModel.fromDocuments(documents)
    this.notifyListeners()
  }

  /** Opens a product with the code of its exclusive price. */
  open({ ppl }: PPLProductModel) {
    void clickOnProductPPL(this.id, ppl, scope.userController.user?.idClient)
    void push('ProductDetailPage', { productId: 0, pplCode: ppl })
  }
}
