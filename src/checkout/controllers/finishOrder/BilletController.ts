import { findMarketplaceBillet, openBilletAddress, openBoleto } from '#/checkout/controllers/orders/billet'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { fetchCharge, isChargedLater } from '../orderSummary/fetchCharge'

const maxTries = 4
const retryDelay = 10_000

/** The billet that an order is paid with: a bank's, or that of other shops, which comes late. */
export class BilletController extends ChangeNotifier {
  isSearching = false
  readonly isOfMarketplace: boolean

  constructor(readonly order: FinishOrderModel) {
    super()
    this.isOfMarketplace = isChargedLater(order)
    if (this.isOfMarketplace && !this.hasBillet) void this.runWithFlag('isSearching', this.#pollBillet)
  }

  get hasBillet() {
    const { bank, urlBillet, digitalLine } = this.order
    return !!(bank || urlBillet || digitalLine)
  }

  /** Once more, by a tap. */
  retry = async () => {
    await this.#fetchBillet()
    this.notifyListeners()
    if (this.isDisposed) return
    if (!this.hasBillet || (this.isOfMarketplace && !openBilletAddress(this.order.urlBillet))) showBilletError()
  }

  open = async () => {
    const { bank, urlBillet, orderId, orderInfoClient } = this.order
    const isOpen = bank ? await openBoleto(orderInfoClient.idClient, orderId) : openBilletAddress(urlBillet)
    if (!isOpen) showBilletError()
  }

  #pollBillet = async () => {
    for (let count = 0; count < maxTries && !this.hasBillet; count++) {
      await wait(retryDelay)
      if (this.isDisposed) return
      await this.#fetchBillet()
    }
  }

  async #fetchBillet() {
    const { order, isOfMarketplace } = this
    if (!isOfMarketplace) return fetchCharge(order)
    Object.assign(order, await findMarketplaceBillet(order.orderInfoClient.idClient, order.orderId))
  }
}

const showBilletError = () => OurSnackbar.snackBarOf(true, 'Erro ao recuperar boleto.')
