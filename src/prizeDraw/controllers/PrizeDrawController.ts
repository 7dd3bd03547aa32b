import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import type { PrizeDrawModel } from '#/prizeDraw/models/PrizeDrawModel'
import { getLucyNumbers } from '#/prizeDraw/repository/luckyNumbers'
import * as ClientRepository from '#/user/repository/ClientRepository'

const unheard = () => undefined

/** A lucky number has this many digits. */
const digits = 6

/** A customer's lucky numbers, and whether they take part. */
export class PrizeDrawController extends ChangeNotifier {
  orders: PrizeDrawModel[] = []
  isTermAccepted = false
  isLoading = false
  hasFailed = false
  text = ''
  /** The number that was last looked for; empty while all orders are shown. */
  wanted = ''
  /** Position of the open order in the list on screen. */
  opened?: number

  constructor(readonly customer: number) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const [orders, isTermAccepted] = await Promise.all([getLucyNumbers(this.customer), this.#readAcceptance()])
      this.hasFailed = !orders
      this.orders = orders ?? this.orders
      this.isTermAccepted = isTermAccepted
    })

  async #readAcceptance() {
    if (scope.userController.user?.isPrizeDrawAccepted) return true
    return !!(await this.#readPrivacy())?.termoSorteio
  }

  #readPrivacy = () => ClientRepository.getPrivacy(this.customer).catch(unheard)

  get total() {
    return this.orders.reduce((sum, { luckyNumbers }) => sum + luckyNumbers.length, 0)
  }

  /** The orders on screen. */
  get found() {
    return this.wanted ? this.orders.filter(({ luckyNumbers }) => luckyNumbers.includes(this.wanted)) : this.orders
  }

  /** Looks for the number once it is whole; without text all orders are back. */
  type(text: string) {
    this.text = text
    if (!text || text.length === digits) this.setFilter()
    this.notifyListeners()
  }

  setFilter() {
    this.wanted = this.text
    this.opened = this.wanted && this.found.length ? 0 : undefined
    this.notifyListeners()
  }

  toggle(position: number) {
    this.opened = this.opened === position ? undefined : position
    this.notifyListeners()
  }

  /** The record is replaced as a whole: it starts from what holds now, or nothing is sent. */
  setTermDraw = () =>
    this.during('isLoading', async () => {
      const privacy = await this.#readPrivacy()
      const outcome =
        privacy && (await ClientRepository.setPrivacy(this.customer, { ...privacy, termoSorteio: true }).catch(unheard))
      // after a lost reply the record tells
      this.isTermAccepted = !!privacy && (outcome?.response ?? !!(await this.#readPrivacy())?.termoSorteio)
      if (this.isTermAccepted) void scope.userController.updateUser(this.customer)
      else OurSnackbar.snackBarOf(true, 'Não foi possível registrar o aceite. Tente novamente')
    })
}
