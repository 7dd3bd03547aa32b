import { scope } from '#/appConfig/scope'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { Failure, Result } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { getCompany } from '#/user/controllers/customerLoaders'
import type { OrderModel } from '#/user/models/orders/OrderModel'
import { getMyOrders } from '#/user/repository/orders'

/** As the customer reads them and as the service takes them. */
export const periods = ['3-meses', '6-meses', '12-meses', '24-meses'] as const

type Period = (typeof periods)[number]

const pageSize = 10

/** A person's latest orders, while their record is on its way. Nothing is shown before that is there. */
export function preloadOrders() {
  const { user, code, isPerson } = scope.userController
  return !user && code && isPerson ? { code, latest: getMyOrders(code, false, 1, periods[0]) } : undefined
}

/** The customer's orders, one of them open. Persons look through periods, companies through their branches. */
export class OrderController extends ChangeNotifier {
  orders: OrderModel[] = []
  /** The number of the order whose details are shown. */
  openOrder?: number
  period: Period = periods[0]
  /** None: the orders of all of them. */
  company?: CompanyModel
  /** False once no period holds any. */
  hasOrdersInPeriod = true
  hasMore = false
  isLoading = false
  failure?: Failure
  readonly isPerson: boolean
  #preloadedOrders: ReturnType<typeof getMyOrders> | undefined
  #page = 0
  #startRequest = trackNewestRequest()
  #lastRequest = () => this.#fetchFirstOrders()

  /** `orderCode` is the order to open first, in place of the latest. */
  constructor(
    readonly user: UserModel,
    readonly orderCode?: string,
    early?: ReturnType<typeof preloadOrders>,
  ) {
    super()
    this.isPerson = user.isPerson
    if (early?.code === user.idClient) this.#preloadedOrders = early.latest
    if (!this.isPerson) void getCompany()
    void this.load()
  }

  /** None until the first of them are known. */
  get value() {
    return this.#page ? this.orders : undefined
  }

  /** Asks once more what got no answer. */
  load = () => this.#load(this.#lastRequest)

  loadMore = () => this.#load(() => this.#fetchOrders(this.#page + 1))

  setPeriodFilter = (period: Period) => {
    this.period = period
    return this.#restart()
  }

  setCompanyFilter = (company: CompanyModel | undefined) => {
    this.company = company
    return this.#restart()
  }

  toggleOrder = ({ id }: OrderModel) => {
    this.openOrder = this.openOrder === id ? undefined : id
    this.notifyListeners()
  }

  #restart() {
    this.orders = []
    this.openOrder = undefined
    this.hasMore = false
    this.#page = 0
    return this.#load(() => this.#fetchOrders(1))
  }

  async #load(ask: () => Promise<Result<OrderModel[]>>) {
    this.#lastRequest = ask
    const isNewest = this.#startRequest()
    this.isLoading = true
    this.notifyListeners()
    const { value: found, failure } = await ask()
    // the customer has chosen another filter meanwhile
    if (!isNewest()) return
    this.isLoading = false
    this.failure = failure
    if (!failure) {
      // an order that was placed meanwhile has moved some to the next page
      const known = new Set(this.orders.map(({ id }) => id))
      this.orders = [...this.orders, ...found.filter(({ id }) => !known.has(id))]
      this.hasMore = found.length >= pageSize
      this.#page++
    }
    this.notifyListeners()
  }

  /** The orders to begin with, and one of them open. */
  async #fetchFirstOrders() {
    const latest = await (this.#preloadedOrders ?? this.#fetchOrders(1))
    this.#preloadedOrders = undefined
    const answer = latest.value?.length === 0 && this.isPerson ? await this.#fetchOlderOrders() : latest
    const { orderCode } = this
    if (answer.failure || !orderCode) {
      this.openOrder = answer.value?.[0]?.id
      return answer
    }
    const isSought = ({ id }: OrderModel) => String(id) === orderCode
    if (!answer.value.some(isSought)) {
      // an older one stands above the latest
      const older = await this.#fetchOrders(1, periods.at(-1), orderCode)
      if (older.failure) return older
      answer.value.unshift(...older.value.filter(isSought))
    }
    this.openOrder = answer.value.find(isSought)?.id
    return answer
  }

  /** Those of the shortest period that holds any. */
  async #fetchOlderOrders() {
    const longer = periods.slice(1)
    const answers = await Promise.all(longer.map(period => this.#fetchOrders(1, period)))
    const place = answers.findIndex(({ value }) => !value || value.length)
    this.period = longer.at(place)!
    this.hasOrdersInPeriod = place >= 0
    return answers.at(place)!
  }

  #fetchOrders(page: number, period = this.period, order?: string) {
    const { company, isPerson, user } = this
    return getMyOrders(company?.idClient ?? user.idClient, !isPerson && !company, page, period, order)
  }
}
