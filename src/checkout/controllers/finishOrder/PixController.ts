import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { getPix } from '#/checkout/repository/charges'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { read } from '#/core/models/read'
import { OurSnackbar } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { fetchCharge, isChargedLater, withCode } from '../orderSummary/fetchCharge'

const tries = 6
const pause = 5000

/** The code that an order is paid with by PIX. */
export class PixController extends ChangeNotifier {
  /** How far the search for the code has come, from 0 to 1; none while nobody searches. */
  progress: number | undefined

  constructor(readonly order: FinishOrderModel) {
    super()
    if (isChargedLater(order) && !order.infoPix) void this.#search()
  }

  get code() {
    return read(this.order.infoPix).text('qrCode')
  }

  get expiry() {
    return read(this.order.infoPix).text('dataValidade')
  }

  /** Once more, by a tap. */
  ask = async () => {
    if (this.progress !== undefined) return
    this.#show(0.2)
    await this.#fetch()
    this.#show(undefined)
    if (!this.code && !this.isDisposed) OurSnackbar.snackBarOf(true, 'Erro ao recuperar código pix. Tente novamente')
  }

  async #search() {
    for (let count = 1; count <= tries && !this.code; count++) {
      this.#show(0.03 * count)
      await wait(pause)
      if (this.isDisposed) return
      await this.#fetch()
    }
    this.#show(undefined)
  }

  async #fetch() {
    const { order } = this
    if (isChargedLater(order)) order.infoPix = withCode(await getPix(order.orderId))
    else await fetchCharge(order)
  }

  #show(progress: number | undefined) {
    this.progress = progress
    this.notifyListeners()
  }
}
