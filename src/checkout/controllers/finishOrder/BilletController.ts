import { findMarketplaceBillet, openBilletAddress, openBoleto } from '#/checkout/controllers/orders/billet'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { fetchCharge, isChargedLater } from '../orderSummary/fetchCharge'

const tries = 4
const pause = 10_000

/** The billet that an order is paid with: a bank's, or that of other shops, which comes late. */
export class BilletController extends ChangeNotifier {
  isSearching = false
  readonly isOfMarketplace: boolean

  constructor(readonly order: FinishOrderModel) {
    super()
    this.isOfMarketplace = isChargedLater(order)
    if (this.isOfMarketplace && !this.isThere) void this.during('isSearching', this.#search)
  }

  get isThere() {
    const { bank, urlBillet, digitalLine } = this.order
    return !!(bank || urlBillet || digitalLine)
  }

  /** Once more, by a tap. */
  ask = async () => {
    await this.#fetch()
    this.notifyListeners()
    if (this.isDisposed) return
    if (!this.isThere || (this.isOfMarketplace && !openBilletAddress(this.order.urlBillet))) fail()
  }

  open = async () => {
    const { bank, urlBillet, orderId, orderInfoClient } = this.order
    const isOpen = bank ? await openBoleto(orderInfoClient.idClient, orderId) : openBilletAddress(urlBillet)
    if (!isOpen) fail()
  }

  #search = async () => {
    for (let count = 0; count < tries && !this.isThere; count++) {
      await wait(pause)
      if (this.isDisposed) return
      await this.#fetch()
    }
  }

  async #fetch() {
    const { order, isOfMarketplace } = this
    if (!isOfMarketplace) return fetchCharge(order)
    Object.assign(order, await findMarketplaceBillet(order.orderInfoClient.idClient, order.orderId))
  }
}

const fail = () => OurSnackbar.snackBarOf(true, 'Erro ao recuperar boleto.')
