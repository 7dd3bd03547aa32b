import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import type { Result } from '#/core/models/Result'
import { showError } from '#/core/OurSnackbar'
import type { PrizeDrawModel } from '#/prizeDraw/models/PrizeDrawModel'
import { fetchOrdersWithLuckyNumbers } from '#/prizeDraw/repository/luckyNumbers'
import * as ClientRepository from '#/user/repository/ClientRepository'

export const luckyNumberLength = 6

/** Loads a customer's lucky numbers, and whether they have accepted the terms of the prize draw. */
export class PrizeDrawController extends Loader<PrizeDrawModel[]> {
  isTermAccepted = false
  searchText = ''
  /** Only orders that have earned this number for the prize draw are shown. If empty, all orders are shown. */
  searchedNumber = ''
  /** The position of the expanded order in `visibleOrders`. */
  expandedPosition?: number

  constructor(readonly customer: number) {
    super(async () => {
      const [orders, acceptance] = await Promise.all([fetchOrdersWithLuckyNumbers(customer), fetchTermsAcceptance(customer)])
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

  get visibleOrders() {
    if (!this.searchedNumber) return this.orders
    return this.orders.filter(({ luckyNumbers }) => luckyNumbers.includes(this.searchedNumber))
  }

  /** Runs at each keystroke. Searches once the lucky number has all its digits. An empty text shows all orders again. */
  setTextAndFindOrders(text: string) {
    this.searchText = text
    this.notifyListeners()
    const isEmptyOrComplete = text === '' || text.length === luckyNumberLength
    if (isEmptyOrComplete) this.#showOrdersWithNumber(text)
  }

  /** Searches for the typed number at once, even if it doesn't have all its digits yet. */
  setFilter = () => this.#showOrdersWithNumber(this.searchText)

  /** Shows only the orders with this lucky number, and expands the first one. If the number is empty, shows all orders. */
  #showOrdersWithNumber(luckyNumber: string) {
    this.searchedNumber = luckyNumber
    this.expandedPosition = luckyNumber ? 0 : undefined // expands the first order that is found
    this.notifyListeners()
  }

  toggleExpandedOrder(position: number) {
    this.expandedPosition = this.expandedPosition === position ? undefined : position
    this.notifyListeners()
  }

  /** Saves that the customer accepts the terms of the prize draw. */
  setTermDraw = () =>
    this.runWithFlag('isLoading', async () => {
      const { isDone } = await ClientRepository.setPrivacy(this.customer, { termoSorteio: true })
      this.isTermAccepted = isDone
      if (isDone) void scope.userController.updateUser(this.customer)
      else showError('Não foi possível registrar o aceite. Tente novamente')
    })
}

async function fetchTermsAcceptance(customer: number): Promise<Result<boolean>> {
  if (scope.userController.user?.isPrizeDrawAccepted) return { value: true }
  const { value, failure } = await ClientRepository.getPrivacy(customer)
  return failure ? { failure } : { value: value.termoSorteio }
}
