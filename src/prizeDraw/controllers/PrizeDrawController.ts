import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import type { PrizeDrawModel } from '#/prizeDraw/models/PrizeDrawModel'
import { fetchLuckyNumbers } from '#/prizeDraw/repository/luckyNumbers'
import * as ClientRepository from '#/user/repository/ClientRepository'

/** A lucky number has this many digits. */
const luckyNumberLength = 6

/** A customer's lucky numbers, and whether they take part. */
export class PrizeDrawController extends Loader<PrizeDrawModel[]> {
  isTermAccepted = false
  searchText = ''
  /** The number that was last looked for; empty while all orders are shown. */
  searchedNumber = ''
  /** Position of the open order in the list on screen. */
  expandedPosition?: number

  constructor(readonly customer: number) {
    super(async () => {
      const [orders, acceptance] = await Promise.all([fetchLuckyNumbers(customer), fetchTermAcceptance(customer)])
      if (acceptance.failure) return acceptance
      this.isTermAccepted = acceptance.value
      return orders
    })
  }

  get orders() {
    return this.value ?? []
  }

  get numberCount() {
    return this.orders.reduce((sum, { luckyNumbers }) => sum + luckyNumbers.length, 0)
  }

  /** The orders on screen. */
  get visibleOrders() {
    return this.searchedNumber
      ? this.orders.filter(({ luckyNumbers }) => luckyNumbers.includes(this.searchedNumber))
      : this.orders
  }

  /** Looks for the number once it is whole; without text all orders are back. */
  setSearchText(text: string) {
    this.searchText = text
    if (!text || text.length === luckyNumberLength) this.setFilter()
    this.notifyListeners()
  }

  setFilter() {
    this.searchedNumber = this.searchText
    this.expandedPosition = this.searchedNumber && this.visibleOrders.length ? 0 : undefined
    this.notifyListeners()
  }

  toggleOrder(position: number) {
    this.expandedPosition = this.expandedPosition === position ? undefined : position
    this.notifyListeners()
  }

  setTermDraw = () =>
    this.runWithFlag('isLoading', async () => {
      const { isDone } = await ClientRepository.setPrivacy(this.customer, { termoSorteio: true })
      this.isTermAccepted = isDone
      if (isDone) void scope.userController.updateUser(this.customer)
      else OurSnackbar.snackBarOf(true, 'Não foi possível registrar o aceite. Tente novamente')
    })
}

async function fetchTermAcceptance(customer: number): Promise<Result<boolean>> {
  if (scope.userController.user?.isPrizeDrawAccepted) return { value: true }
  const { value, failure } = await ClientRepository.getPrivacy(customer)
  return failure ? { failure } : { value: value.termoSorteio }
}
