import { scope } from '#/appConfig/scope'
import { Loaded } from '#/core/Loaded'
import type { Found } from '#/core/models/Found'
import { OurSnackbar } from '#/core/OurSnackbar'
import type { PrizeDrawModel } from '#/prizeDraw/models/PrizeDrawModel'
import { getLucyNumbers } from '#/prizeDraw/repository/luckyNumbers'
import * as ClientRepository from '#/user/repository/ClientRepository'

/** A lucky number has this many digits. */
const digits = 6

/** A customer's lucky numbers, and whether they take part. */
export class PrizeDrawController extends Loaded<PrizeDrawModel[]> {
  isTermAccepted = false
  text = ''
  /** The number that was last looked for; empty while all orders are shown. */
  wanted = ''
  /** Position of the open order in the list on screen. */
  opened?: number

  constructor(readonly customer: number) {
    super(async () => {
      const [orders, acceptance] = await Promise.all([getLucyNumbers(customer), readAcceptance(customer)])
      if (acceptance.failure) return acceptance
      this.isTermAccepted = acceptance.value
      return orders
    })
  }

  get orders() {
    return this.value ?? []
  }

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

  setTermDraw = () =>
    this.during('isLoading', async () => {
      const { isDone } = await ClientRepository.setPrivacy(this.customer, { termoSorteio: true })
      this.isTermAccepted = isDone
      if (isDone) void scope.userController.updateUser(this.customer)
      else OurSnackbar.snackBarOf(true, 'Não foi possível registrar o aceite. Tente novamente')
    })
}

async function readAcceptance(customer: number): Promise<Found<boolean>> {
  if (scope.userController.user?.isPrizeDrawAccepted) return { value: true }
  const { value, failure } = await ClientRepository.getPrivacy(customer)
  return failure ? { failure } : { value: value.termoSorteio }
}
