import { scope } from '#/appConfig/scope'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { UserModel } from '#/core/models/UserModel'
import type { OrderModel } from '#/user/models/orders/OrderModel'
import { getMyOrders } from '#/user/repository/orders'

/** As the customer reads them and as the service takes them. */
export const periods = ['3-meses', '6-meses', '12-meses', '24-meses'] as const

type Period = (typeof periods)[number]

const pageSize = 10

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
  hasFailed = false
  readonly isPerson: boolean
  #page = 0
  #newest = newestOnly()
  #question = () => this.#findOrders()

  /** `orderCode` is the order to open first, in place of the latest. */
  constructor(
    readonly user: UserModel,
    readonly orderCode?: string,
  ) {
    super()
    this.isPerson = user.typePerson === 'F'
    if (!this.isPerson && !user.companies.length) void scope.userController.getCompany()
    void this.retry()
  }

  get showFilter() {
    return this.isPerson ? this.hasOrdersInPeriod : this.user.companies.length > 0
  }

  /** Asks once more what got no answer. */
  retry = () => this.#load(this.#question)

  loadMore = () => this.#load(() => this.#ask(this.#page + 1))

  setPeriodFilter = (period: Period) => {
    this.period = period
    return this.#restart()
  }

  setCompanyFilter = (company: CompanyModel | undefined) => {
    this.company = company
    return this.#restart()
  }

  toggle = ({ id }: OrderModel) => {
    this.openOrder = this.openOrder === id ? undefined : id
    this.notifyListeners()
  }

  #restart() {
    this.orders = []
    this.openOrder = undefined
    this.hasMore = false
    this.#page = 0
    return this.#load(() => this.#ask(1))
  }

  async #load(ask: () => Promise<OrderModel[] | undefined>) {
    this.#question = ask
    const isNewest = this.#newest()
    this.isLoading = true
    this.notifyListeners()
    const found = await ask()
    // the customer has chosen another filter meanwhile
    if (!isNewest()) return
    this.isLoading = false
    this.hasFailed = !found
    if (found) {
      // an order that was placed meanwhile has moved some to the next page
      const known = new Set(this.orders.map(({ id }) => id))
      this.orders = [...this.orders, ...found.filter(({ id }) => !known.has(id))]
      this.hasMore = found.length >= pageSize
      this.#page++
    }
    this.notifyListeners()
  }

  /** The orders to begin with, and one of them open. */
  async #findOrders() {
    const latest = await this.#ask(1)
    const orders = latest?.length === 0 && this.isPerson ? await this.#findOlderOrders() : latest
    const { orderCode } = this
    this.openOrder = (orderCode ? orders?.find(({ id }) => String(id) === orderCode) : orders?.[0])?.id
    return orders
  }

  /** Those of the shortest period that holds any. */
  async #findOlderOrders() {
    const longer = periods.slice(1)
    const answers = await Promise.all(longer.map(period => this.#ask(1, period)))
    const place = answers.findIndex(orders => !orders || orders.length)
    this.period = longer.at(place)!
    this.hasOrdersInPeriod = place >= 0
    return answers.at(place)
  }

  #ask(page: number, period = this.period) {
    const { company, isPerson, user } = this
    return getMyOrders(company?.idClient ?? user.idClient, !isPerson && !company, page, period)
  }
}
