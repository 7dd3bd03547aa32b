import { findMarketplaceBillet, openBilletPdf, openBilletUrl } from '#/checkout/controllers/orders/billet'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { showError } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { addBillet, isPaidThroughMarketplace } from '../orderSummary/addBilletOrPix'

const maxTries = 4
const retryDelay = 10_000

/** Loads the billet (payment slip) of an order. With products of other shops, it isn't ready at once, so this tries again. */
export class BilletController extends ChangeNotifier {
  isSearching = false
  readonly isOfMarketplace: boolean

  constructor(readonly order: FinishOrderModel) {
    super()
    this.isOfMarketplace = isPaidThroughMarketplace(order)
    if (this.isOfMarketplace && !this.hasBillet) void this.runWithFlag('isSearching', this.#pollBillet)
  }

  get hasBillet() {
    const { bank, urlBillet, digitalLine } = this.order
    // The customer can pay with any of these: the shop's PDF (`bank`), the marketplace's (`urlBillet`) or the code to type.
    return !!(bank || urlBillet || digitalLine)
  }

  /** Looks for the billet again. If the marketplace issues it, also opens it in the browser. */
  reloadBillet = async () => {
    await this.#loadBillet()
    this.notifyListeners()
    if (this.isDisposed) return
    if (!this.hasBillet) showBilletError()
    else if (this.isOfMarketplace) await this.openBillet()
  }

  openBillet = async () => {
    const { bank, urlBillet, orderId, orderInfoClient } = this.order
    // Only the shop's own billet has a `bank`.
    const isOpen = bank ? await openBilletPdf(orderInfoClient.idClient, orderId) : openBilletUrl(urlBillet)
    if (!isOpen) showBilletError()
  }

  #pollBillet = async () => {
    for (let count = 0; count < maxTries && !this.hasBillet; count++) {
      await wait(retryDelay)
      if (this.isDisposed) return
      await this.#loadBillet()
    }
  }

  async #loadBillet() {
    if (this.isOfMarketplace) await loadMarketplaceBillet(this.order)
    else await addBillet(this.order)
  }
}

async function loadMarketplaceBillet(order: FinishOrderModel) {
  const { billet } = await findMarketplaceBillet(order.orderInfoClient.idClient, order.orderId)
  if (billet) Object.assign(order, billet) // the billet's address, its code to type and its due date
}

const showBilletError = () => showError('Erro ao recuperar boleto.')
