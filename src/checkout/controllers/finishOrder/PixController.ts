import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { read } from '#/core/models/read'
import { showError } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { addMarketplacePix, isPaidThroughMarketplace, loadOrCreatePix } from '../orderSummary/addBilletOrPix'

const maxTries = 6
const retryDelay = 5000
/** Each automatic try to load the PIX code fills this part of the progress bar. */
const progressOfTry = 0.03

/** Loads the PIX code of an order. With products of other shops, it isn't ready at once, so this tries several times. */
export class PixController extends ChangeNotifier {
  /** How much of the progress bar is filled while the PIX code is being loaded, from 0 to 1. Undefined at all other times. */
  progress: number | undefined

  constructor(readonly order: FinishOrderModel) {
    super()
    if (isPaidThroughMarketplace(order) && !order.infoPix) void this.#pollCode()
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
    this.#setProgress(0.2) // the progress bar stays at 20 % until the answer comes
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
    if (isPaidThroughMarketplace(order)) await addMarketplacePix(order)
    else await loadOrCreatePix(order)
  }

  #setProgress(progress: number | undefined) {
    this.progress = progress
    this.notifyListeners()
  }
}
