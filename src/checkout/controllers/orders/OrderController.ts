import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { loadUntilUpdated } from '#/core/functions/loadUntilUpdated'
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
 * Requests a person's latest orders while their record is still loading, so that both load at the same time. Returns undefined
 * for companies, and if the record is already loaded: `OrderController` then sends the request itself.
 */
export function preloadOrders() {
  const { user, code: customer, isPerson } = scope.userController // the phone saves `code` and `isPerson` at the sign-in
  const isRecordLoading = !!customer && !user
  const canPreload = isRecordLoading && isPerson
  if (!canPreload) return
  const isForAllCompanies = false
  return { customer, ordersRequest: getMyOrders(customer, isForAllCompanies, firstPage, periods[0]) }
}

/**
 * The fetched orders, and new values for the controller's fields `openOrderId`, `period` and `hasOrdersInPeriod`. If one of the
 * first two is missing, the controller keeps its old value. If `hasOrdersInPeriod` is missing, the controller sets it to true.
 */
type FetchedOrders = Result<OrderModel[]> & Partial<Pick<OrderController, 'openOrderId' | 'period' | 'hasOrdersInPeriod'>>

/** `isStillNeeded` returns false once the customer has left the page or chosen another filter. */
type FetchOrders = (isStillNeeded: () => boolean) => Promise<FetchedOrders>

/** The list of the customer's orders. Private customers can filter it by period, and buyers for companies by company. */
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
  #preloadedRequest: ReturnType<typeof getMyOrders> | undefined
  #page = 0
  #startRequest = createNewestRequestTracker()
  #lastRequest: FetchOrders = isStillNeeded => this.#fetchInitialOrders(isStillNeeded)

  /** `orderCode` is the order that is expanded at first, instead of the latest one. */
  constructor(
    readonly user: UserModel,
    readonly orderCode?: string,
    preloaded?: ReturnType<typeof preloadOrders>,
  ) {
    super()
    this.isPerson = user.isPerson
    if (preloaded?.customer === user.idClient) this.#preloadedRequest = preloaded.ordersRequest
    if (!this.isPerson) void getCompany()
    void this.load()
  }

  /** Undefined until the first orders are loaded, also after each change of the filter. */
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

  async #loadAndAppendOrders(fetchOrders: FetchOrders) {
    this.#lastRequest = fetchOrders
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value: orders, failure, ...changes } = await fetchOrders(() => isNewest() && !this.isDisposed)
    // If the customer has chosen another filter while these orders were loading, ignore them.
    if (!isNewest()) return
    const { openOrderId = this.openOrderId, period = this.period, hasOrdersInPeriod = true } = changes
    Object.assign(this, { isLoading: false, failure, openOrderId, period, hasOrdersInPeriod })
    if (orders) this.#appendOrders(orders)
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

  /** Fetches the first orders of the list, and expands one: the order with `orderCode` or, without a code, the latest. */
  async #fetchInitialOrders(isStillNeeded: () => boolean): Promise<FetchedOrders> {
    const latest = await this.#fetchLatestOrders()
    if (latest.failure) return latest
    if (this.orderCode) return this.#addLinkedOrder(latest, this.orderCode, isStillNeeded)
    const newOrderCode = getNewOrderCode()
    const latestAndNew = newOrderCode ? await this.#addLinkedOrder(latest, newOrderCode, isStillNeeded) : latest
    // if the new order can't be loaded, show at least the others
    const orders = latestAndNew.failure && latest.value.length ? latest : latestAndNew
    return { ...orders, openOrderId: orders.value?.[0]?.id }
  }

  /** Adds the order with this code to the latest orders, unless it is one of them, and expands it. */
  async #addLinkedOrder(
    latest: FetchedOrders & { value: OrderModel[] },
    orderCode: string,
    isStillNeeded: () => boolean,
  ): Promise<FetchedOrders> {
    const { value: linkedOrder, failure } = await this.#findOrFetchOrder(latest.value, orderCode, isStillNeeded)
    if (failure) return { failure }
    const hasOtherOrders = latest.value.length > 0
    if (!linkedOrder) {
      // Don't tell a customer who has just ordered that they have no orders: they could order again.
      const isWronglyEmpty = !hasOtherOrders && isNewOrder(orderCode)
      return isWronglyEmpty ? { failure: { reason: 'failing' } } : latest
    }
    // Leave out what `latest` says about the periods: it was loaded before the service had listed the customer's first order.
    if (!hasOtherOrders) return { value: [linkedOrder], openOrderId: linkedOrder.id }
    const isListed = latest.value.includes(linkedOrder)
    // If the latest orders lack the linked one, it is older or new. Put it first, so that the customer sees it at once.
    const orders = isListed ? latest.value : [linkedOrder, ...latest.value]
    return { ...latest, value: orders, openOrderId: linkedOrder.id }
  }

  /** Looks for an order in the list and then, if it isn't there, at the service. The value is undefined if it doesn't exist. */
  async #findOrFetchOrder(
    orders: OrderModel[],
    orderCode: string,
    isStillNeeded: () => boolean,
  ): Promise<Result<OrderModel | undefined>> {
    const findOrder = (list: OrderModel[]) => list.find(({ id }) => id === Number(orderCode))
    const listedOrder = findOrder(orders)
    if (listedOrder) return { value: listedOrder }
    const longestPeriod = periods.at(-1)
    const { value: foundOrders, failure } = await loadUntilUpdated(
      () => this.#fetchOrders({ period: longestPeriod, orderCode }),
      ({ value }) => isStillNeeded() && !!value && !findOrder(value) && isNewOrder(orderCode),
    )
    if (failure) return { failure }
    return { value: findOrder(foundOrders) } // don't rely on the service to send only this order
  }

  async #fetchLatestOrders(): Promise<FetchedOrders> {
    const latest = await (this.#preloadedRequest ?? this.#fetchOrders())
    this.#preloadedRequest = undefined
    const hasNoOrders = latest.value?.length === 0
    const canChoosePeriod = this.isPerson // somebody who buys for companies always sees the shortest period
    return hasNoOrders && canChoosePeriod ? this.#fetchFirstLongerPeriodWithOrders() : latest
  }

  async #fetchFirstLongerPeriodWithOrders(): Promise<FetchedOrders> {
    const longerPeriods = periods.slice(1)
    const fetchPeriod = async (period: Period) => ({ period, ...(await this.#fetchOrders({ period })) })
    const answers = await Promise.all(longerPeriods.map(fetchPeriod))
    // A period that couldn't be loaded may contain orders. Return its failure, so that the page doesn't show "no orders".
    const firstWithOrdersOrFailure = answers.find(({ value, failure }) => failure || value.length > 0)
    const longestPeriod = answers.at(-1)!
    return firstWithOrdersOrFailure ?? { ...longestPeriod, hasOrdersInPeriod: false }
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

/**
 * Returns the number of the order that the customer has just placed on this phone. Empty if there is none, or if it was placed so
 * long ago that the service must have it in its lists.
 */
function getNewOrderCode() {
  const { sentOrder } = scope.checkoutController
  const isNew = !!sentOrder && Date.now() < sentOrder.mayComeUntil
  return isNew ? sentOrder.orderId : ''
}

/** Compares the numbers, because a service may send the same one with zeros in front. */
function isNewOrder(orderCode: string) {
  const newOrderCode = getNewOrderCode()
  return newOrderCode !== '' && Number(orderCode) === Number(newOrderCode) // `Number('')` is 0, like an order with the code "0"
}
