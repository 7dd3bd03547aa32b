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
const firstPage = 1

/**
 * Requests the latest orders while the customer's record is still loading, so that both load at the same time. Returns undefined
 * if the record is there already, or if the customer buys for companies: `OrderController` then sends the request itself.
 */
export function preloadOrders() {
  const { user, code, isPerson } = scope.userController // the phone saves `code` and `isPerson` at the sign-in
  const isCustomerLoading = !user && !!code
  if (!isCustomerLoading || !isPerson) return
  const bringAll = false // only their own orders, not those of companies
  return { code, latest: getMyOrders(code, bringAll, firstPage, periods[0]) }
}

/** The orders that were fetched, and the controller's fields to set together with them. */
type FetchedOrders = Result<OrderModel[]> & Partial<Pick<OrderController, 'openOrderId' | 'period' | 'hasOrdersInPeriod'>>

/** The list of the customer's orders. A person filters them by period, somebody who buys for companies by company. */
export class OrderController extends ChangeNotifier {
  orders: OrderModel[] = []
  openOrderId?: number
  period: Period = periods[0]
  /** The company whose orders are shown, or undefined for the orders of all companies. */
  company?: CompanyModel
  /** In spite of the name, false only if the customer has no orders in any period. */
  hasOrdersInPeriod = true
  hasMore = false
  isLoading = false
  failure?: Failure
  readonly isPerson: boolean
  #preloadedOrders: ReturnType<typeof getMyOrders> | undefined
  #page = 0
  #startRequest = createNewestRequestTracker()
  #lastRequest = () => this.#fetchInitialOrders()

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

  loadMore = () => this.#loadAndAppendOrders(() => this.#fetchOrders({ page: this.#page + 1 }))

  setPeriodFilter = (period: Period) => {
    this.period = period
    return this.#clearAndReloadOrders()
  }

  setCompanyFilter = (company: CompanyModel | undefined) => {
    this.company = company
    return this.#clearAndReloadOrders()
  }

  toggleOrderDetails = ({ id }: OrderModel) => {
    this.openOrderId = this.openOrderId === id ? undefined : id
    this.notifyListeners()
  }

  #clearAndReloadOrders() {
    this.orders = []
    this.openOrderId = undefined
    this.hasMore = false
    this.#page = 0
    return this.#loadAndAppendOrders(() => this.#fetchOrders())
  }

  async #loadAndAppendOrders(fetchOrders: () => Promise<FetchedOrders>) {
    this.#lastRequest = fetchOrders
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value: orders, failure, ...otherFields } = await fetchOrders()
    // If the customer has chosen another filter while these orders were loading, ignore them.
    if (!isNewest()) return
    Object.assign(this, otherFields) // `openOrderId`, `period` and `hasOrdersInPeriod`, if the answer has them
    this.isLoading = false
    this.failure = failure
    if (!failure) this.#appendOrders(orders)
    this.notifyListeners()
  }

  #appendOrders(orders: OrderModel[]) {
    // The service sends the orders page by page, the newest first. A new order moves the others down, so the next page may
    // repeat one that is already shown.
    const shownIds = new Set(this.orders.map(({ id }) => id))
    this.orders = [...this.orders, ...orders.filter(({ id }) => !shownIds.has(id))]
    this.hasMore = orders.length >= pageSize
    this.#page++
  }

  /** Fetches the orders to show first. Opens the one with the page's `orderCode` or, without an `orderCode`, the latest one. */
  async #fetchInitialOrders(): Promise<FetchedOrders> {
    // `periodFields` are `period` and `hasOrdersInPeriod`.
    const { value: orders, failure, ...periodFields } = await this.#fetchLatestOrders()
    if (failure) return { failure, ...periodFields }
    if (!this.orderCode) return { ...periodFields, value: orders, openOrderId: orders[0]?.id }
    return { ...periodFields, ...(await this.#addOrderIfMissing(orders, this.orderCode)) }
  }

  /** If the order with this code isn't among the `orders`, fetches it and puts it on top. Its id becomes the `openOrderId`. */
  async #addOrderIfMissing(orders: OrderModel[], orderCode: string): Promise<FetchedOrders> {
    const hasOrderCode = ({ id }: OrderModel) => String(id) === orderCode
    const listedOrder = orders.find(hasOrderCode)
    if (listedOrder) return { value: orders, openOrderId: listedOrder.id }
    const longestPeriod = periods.at(-1)
    const { value: olderOrders, failure } = await this.#fetchOrders({ period: longestPeriod, orderCode })
    if (failure) return { failure }
    const missingOrder = olderOrders.find(hasOrderCode) // don't rely on the service to send only this order
    if (!missingOrder) return { value: orders }
    // This order is older than the others, but comes first, so that the customer sees it at once.
    return { value: [missingOrder, ...orders], openOrderId: missingOrder.id }
  }

  async #fetchLatestOrders(): Promise<FetchedOrders> {
    const latest = await (this.#preloadedOrders ?? this.#fetchOrders())
    this.#preloadedOrders = undefined
    // Somebody who buys for companies can't choose a period. The page always shows them the shortest one, even if it is empty.
    const needsLongerPeriod = this.isPerson && latest.value?.length === 0
    return needsLongerPeriod ? this.#fetchFirstLongerPeriodWithOrders() : latest
  }

  async #fetchFirstLongerPeriodWithOrders(): Promise<FetchedOrders> {
    const fetchPeriod = async (period: Period) => ({ period, ...(await this.#fetchOrders({ period })) })
    const answers = await Promise.all(periods.slice(1).map(fetchPeriod))
    // A period whose orders couldn't be loaded counts as one with orders, so that the page shows the failure and not "no orders".
    const firstWithOrdersOrFailure = answers.find(({ value, failure }) => failure || value.length > 0)
    if (firstWithOrdersOrFailure) return { ...firstWithOrdersOrFailure, hasOrdersInPeriod: true }
    const longestPeriod = answers.at(-1)!
    return { ...longestPeriod, hasOrdersInPeriod: false }
  }

  #fetchOrders({
    page = firstPage,
    period = this.period,
    orderCode,
  }: {
    page?: number
    period?: Period
    orderCode?: string
  } = {}) {
    const { company, isPerson, user } = this
    const buyer = company?.idClient ?? user.idClient
    const isForAllCompanies = !isPerson && !company
    return getMyOrders(buyer, isForAllCompanies, page, period, orderCode)
  }
}
