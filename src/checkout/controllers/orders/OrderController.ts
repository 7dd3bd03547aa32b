import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { Failure, Result } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { getCompany } from '#/user/controllers/customerLoaders'
import type { OrderModel } from '#/user/models/orders/OrderModel'
import { getMyOrders } from '#/user/repository/orders'

/** The filter shows these texts, and the service expects the same ones. */
export const periods = ['3-meses', '6-meses', '12-meses', '24-meses'] as const

type Period = (typeof periods)[number]

const pageSize = 10

/**
 * Requests a person's latest orders while their record is still loading, because the page needs both. Returns undefined if the
 * record is already there, or if the customer isn't a person.
 */
export function preloadOrders() {
  const { user, code, isPerson } = scope.userController
  return !user && code && isPerson ? { code, latest: getMyOrders(code, false, 1, periods[0]) } : undefined
}

/** The list of the customer's orders, one of which is open. A person filters it by period, a buyer for companies by company. */
export class OrderController extends ChangeNotifier {
  orders: OrderModel[] = []
  /** The id of the order whose details are visible. */
  openOrderId?: number
  period: Period = periods[0]
  /** Undefined for the orders of all companies. */
  company?: CompanyModel
  /** False if the customer has no orders in any period. */
  hasOrdersInPeriod = true
  hasMore = false
  isLoading = false
  failure?: Failure
  readonly isPerson: boolean
  #preloadedOrders: ReturnType<typeof getMyOrders> | undefined
  #page = 0
  #startRequest = createNewestRequestTracker()
  #lastRequest = () => this.#fetchFirstOrdersAndOpenOne()

  /** `orderCode` is the order to open first, instead of the latest one. */
  constructor(
    readonly user: UserModel,
    readonly orderCode?: string,
    preloaded?: ReturnType<typeof preloadOrders>,
  ) {
    super()
    this.isPerson = user.isPerson
    if (preloaded?.code === user.idClient) this.#preloadedOrders = preloaded.latest
    if (!this.isPerson) void getCompany()
    void this.load()
  }

  /** Undefined until the first orders are loaded. */
  get value() {
    return this.#page ? this.orders : undefined
  }

  /** Repeats the last request, for example after a failure. */
  load = () => this.#loadAndAppendOrders(this.#lastRequest)

  loadMore = () => this.#loadAndAppendOrders(() => this.#fetchOrders(this.#page + 1))

  setPeriodFilter = (period: Period) => {
    this.period = period
    return this.#clearAndReloadOrders()
  }

  setCompanyFilter = (company: CompanyModel | undefined) => {
    this.company = company
    return this.#clearAndReloadOrders()
  }

  toggleOrder = ({ id }: OrderModel) => {
    this.openOrderId = this.openOrderId === id ? undefined : id
    this.notifyListeners()
  }

  #clearAndReloadOrders() {
    this.orders = []
    this.openOrderId = undefined
    this.hasMore = false
    this.#page = 0
    return this.#loadAndAppendOrders(() => this.#fetchOrders(1))
  }

  async #loadAndAppendOrders(request: () => Promise<Result<OrderModel[]>>) {
    this.#lastRequest = request
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value: orders, failure } = await request()
    // The customer has chosen another filter meanwhile.
    if (!isNewest()) return
    this.isLoading = false
    this.failure = failure
    if (!failure) {
      // If an order was placed meanwhile, the next page begins with one that is already in the list.
      const shownIds = new Set(this.orders.map(({ id }) => id))
      this.orders = [...this.orders, ...orders.filter(({ id }) => !shownIds.has(id))]
      this.hasMore = orders.length >= pageSize
      this.#page++
    }
    this.notifyListeners()
  }

  /** Fetches the orders that the page shows first, and opens one of them. */
  async #fetchFirstOrdersAndOpenOne() {
    const latest = await (this.#preloadedOrders ?? this.#fetchOrders(1))
    this.#preloadedOrders = undefined
    const needsLongerPeriod = this.isPerson && latest.value?.length === 0
    const answer = needsLongerPeriod ? await this.#selectPeriodWithOrders() : latest
    const { orderCode } = this
    if (answer.failure || !orderCode) {
      this.openOrderId = answer.value?.[0]?.id
      return answer
    }
    const hasOrderCode = ({ id }: OrderModel) => String(id) === orderCode
    if (!answer.value.some(hasOrderCode)) {
      // The order is older than the others, but stands above them, so that the customer sees it at once.
      const older = await this.#fetchOrders(1, periods.at(-1), orderCode)
      if (older.failure) return older
      answer.value.unshift(...older.value.filter(hasOrderCode))
    }
    this.openOrderId = answer.value.find(hasOrderCode)?.id
    return answer
  }

  /** Returns the orders of the shortest period that has any, and selects this period. */
  async #selectPeriodWithOrders() {
    const longerPeriods = periods.slice(1)
    const answers = await Promise.all(longerPeriods.map(period => this.#fetchOrders(1, period)))
    // A period without an answer may have orders too.
    const index = answers.findIndex(({ value }) => !value || value.length)
    this.hasOrdersInPeriod = index >= 0
    // If there are no orders at all, the index is -1, which selects the longest period.
    this.period = longerPeriods.at(index)!
    return answers.at(index)!
  }

  #fetchOrders(page: number, period = this.period, orderCode?: string) {
    const { company, isPerson, user } = this
    const isForAllCompanies = !isPerson && !company
    return getMyOrders(company?.idClient ?? user.idClient, isForAllCompanies, page, period, orderCode)
  }
}
