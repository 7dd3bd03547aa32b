import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { getPix } from '#/checkout/repository/charges'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { read } from '#/core/models/read'
import { showError } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { addBilletOrPix, getChargeIfItHasCode, isBilletOrPixFromMarketplace } from '../orderSummary/addBilletOrPix'

const maxTries = 6
const retryDelay = 5000
/** Each automatic try to load the PIX code fills this part of the progress bar. */
const progressOfTry = 0.03
/** How full the progress bar is while the PIX code loads again after a tap on "try again". */
const progressOfReload = 0.2

/**
 * The PIX code of an order. If the order has products of other shops, the code may not exist yet when the order is placed. This
 * then tries to load it several times.
 */
export class PixController extends ChangeNotifier {
  /** Progress of the search for the code, from 0 to 1. Undefined while no search is running. */
  progress: number | undefined

  constructor(readonly order: FinishOrderModel) {
    super()
    if (isBilletOrPixFromMarketplace(order) && !order.infoPix) void this.#pollCode()
  }

  get code() {
    return read(this.order.infoPix).text('qrCode')
  }

  get expiry() {
    return read(this.order.infoPix).text('dataValidade')
  }

  reloadCode = async () => {
    const isSearching = this.progress !== undefined
    if (isSearching) return
    this.#setProgress(progressOfReload)
    await this.#loadCode()
    this.#setProgress(undefined)
    if (!this.code && !this.isDisposed) showError('Erro ao recuperar código pix. Tente novamente')
  }

  async #pollCode() {
    for (let count = 1; count <= maxTries && !this.code; count++) {
      this.#setProgress(count * progressOfTry)
      await wait(retryDelay)
      if (this.isDisposed) return
      await this.#loadCode()
    }
    this.#setProgress(undefined)
  }

  async #loadCode() {
    const { order } = this
    // If the order has products of other shops, its code arrives some time later. Only look for it, and never create one. For all
    // other orders, `addBilletOrPix` writes the code into the order, and creates one if there is none.
    if (isBilletOrPixFromMarketplace(order)) order.infoPix = getChargeIfItHasCode(await getPix(order.orderId))
    else await addBilletOrPix(order)
  }

  #setProgress(progress: number | undefined) {
    this.progress = progress
    this.notifyListeners()
  }
}
