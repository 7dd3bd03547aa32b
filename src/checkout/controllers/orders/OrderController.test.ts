/*
 * Runs the real `OrderController` against the sandbox service and compares its public fields once
 * a load has ended. `createController` builds it from a sandbox customer, and `openList` also
 * waits for the load that the constructor starts. Tests steer the service between two steps, by
 * adding orders or by holding, dropping or replacing answers, and so check which answer wins, what
 * a retry repeats and how long a new order is waited for.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { SentOrder } from '#/checkout/repository/phoneCart'
import { CompanyModel } from '#/core/models/CompanyModel'
import { UserModel } from '#/core/models/UserModel'
import { waitForIdleNetwork } from '#/core/repository/http'
import * as waiting from '#/platform/wait'
import { keepOldList } from '#/user/controllers/fixtures'
import type { UserController } from '#/user/controllers/UserController'
import { addOrder, orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { OrderController, preloadOrders } from './OrderController'

scope.checkoutController = new CheckoutController()

const [ana, marcos, bruno, carla, elisa, gil, hugo] = [1001, 1002, 1003, 1004, 1006, 1009, 1010]
/**
 * Counts 31 days for each month, so that a date surely falls outside the shorter periods: 8 months
 * are 248 days, more than any 6 calendar months and less than 12.
 */
const monthsAgo = (months: number) => new Date(Date.now() - months * 31 * 24 * 60 * 60 * 1000)

/**
 * The constructor already sends the first request. A test that must act during this load uses this
 * function instead of `openList`.
 */
function createController(code: number, orderCode?: string, preloaded?: ReturnType<typeof preloadOrders>) {
  const { record, companies } = findCustomer(code)!
  const user = Object.assign(UserModel.fromJson(record), { companies: companies.map(CompanyModel.fromJson) })
  return new OrderController(user, orderCode, preloaded)
}

async function openList(...parameters: Parameters<typeof createController>) {
  const controller = createController(...parameters)
  // The constructor sets `isLoading` to true before it returns, so this can't pass before the load
  // has begun.
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

const customersOf = ({ orders }: OrderController) => [...new Set(orders.map(({ idClient }) => idClient))].sort()

test('the next page repeats no order, even if one was placed meanwhile', async () => {
  const controller = await openList(ana)
  expect(controller).toMatchObject({ hasMore: true, openOrderId: controller.orders[0]!.id })
  // The new order moves the tenth one to the start of page 2, so the service sends it a second
  // time.
  addOrder({ ...orders[0]!, customer: ana })
  await controller.loadMore()
  const ids = controller.orders.map(({ id }) => id)
  // Without this check, the test would also pass if the second page had added nothing.
  expect(ids.length).toBeGreaterThan(10)
  expect(new Set(ids).size).toBe(ids.length)
})

test('preloaded orders are used only for their own customer, and a retry after a failure loads them again', async () => {
  // A `code` without a `user` means that the record is still loading. Otherwise `preloadOrders`
  // returns undefined, and nothing is tested.
  scope.userController = { code: ana, isPerson: true } as UserController
  expect(customersOf(await openList(bruno, undefined, preloadOrders()))).toEqual([])
  sandbox.drop('')
  const failed = preloadOrders()
  // The request must have failed before the network heals, or it could still succeed.
  await failed!.ordersRequest
  sandbox.heal()
  const controller = await openList(ana, undefined, failed)
  expect(controller.failure).toEqual({ reason: 'offline' })
  // The controller has dropped the preloaded request after its first use, so this sends a new one
  // instead of reading the old failure again.
  await controller.load()
  expect(customersOf(controller)).toEqual([ana])
})

test('the order from a message is open, and none is if it doesn’t exist', async () => {
  const third = (await openList(ana)).orders[2]!.id
  expect((await openList(ana, String(third))).openOrderId).toBe(third)
  // At 620 days, the order is missing from the 3 months that the list loads first. The controller
  // fetches it by its code and puts it first.
  const { id: oldOrder } = addOrder({ ...orders[0]!, customer: ana, date: monthsAgo(20) })
  const { openOrderId, orders: shown } = await openList(ana, String(oldOrder))
  expect([openOrderId, shown[0]!.id]).toEqual([oldOrder, oldOrder])
  expect((await openList(ana, '1')).openOrderId).toBeUndefined()
})

test('without recent orders, the list shows the shortest period that has some; without any, there are no periods', async () => {
  addOrder({ ...orders[0]!, customer: elisa, date: monthsAgo(8) })
  // An order that is 248 days old is in the answers for 12 and for 24 months. The shorter period
  // wins.
  expect(await openList(elisa)).toMatchObject({ period: '12-meses', hasOrdersInPeriod: true, orders: [{ idClient: elisa }] })
  expect(await openList(bruno)).toMatchObject({ period: '24-meses', hasOrdersInPeriod: false, orders: [], failure: undefined })
})

test('a period that the customer selects while the first orders load stays selected', async () => {
  addOrder({ ...orders[0]!, customer: carla, date: monthsAgo(8) })
  // Hold the answer before the controller exists, because its constructor sends the request at
  // once.
  const release = sandbox.hold('/pedido/listar')
  const controller = createController(carla)
  await controller.setPeriodFilter('24-meses')
  await release()
  // The outdated first load goes on after its release and asks for the longer periods too. Wait
  // for these answers, since they are the ones that could overwrite the selection.
  await waitForIdleNetwork()
  // If the first load still counted, the period would be "12-meses" and the order would be
  // expanded.
  expect(controller).toMatchObject({ period: '24-meses', openOrderId: undefined, orders: [{ idClient: carla }] })
})

test('a buyer for companies sees the orders of all of them, or of one', async () => {
  const controller = await openList(marcos)
  expect(customersOf(controller)).toEqual([1002, 2001, 2002])
  await controller.setCompanyFilter(controller.user.companies[1])
  expect(customersOf(controller)).toEqual([2002])
  // Only the initial load expands an order. A filter closes it, and its request names no other.
  expect(controller.openOrderId).toBeUndefined()
})

describe('after a failure', () => {
  test('the list doesn’t count as empty', async () => {
    sandbox.drop('')
    const controller = await openList(elisa)
    // `hasOrdersInPeriod` becomes false only when each longer period was answered without orders.
    // After a failure, nobody knows.
    expect(controller).toMatchObject({ failure: { reason: 'offline' }, hasOrdersInPeriod: true })
    sandbox.heal()
    await controller.load()
    expect(controller).toMatchObject({ failure: undefined, orders: [{ idClient: elisa }] })
  })

  test('the orders stay, and a retry loads the same page again', async () => {
    const controller = await openList(ana)
    sandbox.answer('/pedido/listar', 500)
    await controller.loadMore()
    expect(controller).toMatchObject({ failure: { reason: 'failing' }, orders: { length: 10 } })
    sandbox.heal()
    // The page number goes up only when orders are appended, so the repeated request asks for page
    // 2 again, not for page 3.
    await controller.load()
    expect(controller.orders.length).toBeGreaterThan(10)
  })
})

test('the last selected filter counts, whichever answer comes first', async () => {
  const controller = await openList(marcos)
  const [one, other] = controller.user.companies
  // Both requests start before either is answered. If the first answer weren't ignored, orders of
  // 2001 would be in the list as well.
  await Promise.all([controller.setCompanyFilter(one), controller.setCompanyFilter(other)])
  expect(customersOf(controller)).toEqual([2002])
})

describe('an order that was just placed', () => {
  const noOrders = { results: [] }

  /** Places an order. Afterwards, the service's lists still lack it for some seconds. */
  function placeOrder(customer: number, secondsUntilListed: number, oldList: unknown = noOrders) {
    const { id } = addOrder({ ...orders[0]!, customer })
    scope.userController = { code: customer, isPerson: true } as UserController
    // The zero in front checks that codes are compared as numbers. The time limit lies a minute
    // ahead, so the order still counts as new.
    scope.checkoutController.sentOrder = SentOrder.fromJson({ customer, orderId: `0${id}`, mayComeUntil: Date.now() + 60_000 })
    // The tests share `scope`. A sent order that remained there would make later tests wait for
    // it.
    onTestFinished(() => {
      scope.checkoutController.sentOrder = null
    })
    return { id, countWaits: keepOldList('/pedido/listar', oldList, secondsUntilListed) }
  }

  test.each([
    ['opened for this order', (id: number) => String(id)],
    ['opened without an order', () => undefined],
  ])('appears in a list that is %s, even if the service lists it only later', async (_, getCode) => {
    const { id } = placeOrder(gil, 5)
    const controller = await openList(gil, getCode(id))
    // The empty lists alone would lead to "24-meses" and `hasOrdersInPeriod: false`. Both must be
    // dropped once the new order is found.
    expect(controller).toMatchObject({ openOrderId: id, period: '3-meses', hasOrdersInPeriod: true, orders: [{ id }] })
  })

  test('comes first if the service has listed only earlier orders at first', async () => {
    const [earlier] = (await openList(ana)).orders
    const json = { codPedido: earlier!.id, codCliente: ana, total: 10 }
    const { id } = placeOrder(ana, 2, { results: [json] })
    expect((await openList(ana)).orders.map(order => order.id)).toEqual([id, earlier!.id])
  })

  test('isn’t denied if the service never lists it: the customer would order again', async () => {
    const { countWaits } = placeOrder(hugo, Infinity)
    // `value` stays undefined because no page was appended, so the list can't be taken for an
    // empty one.
    expect(await openList(hugo)).toMatchObject({ failure: { reason: 'failing' }, value: undefined })
    expect(countWaits()).toBe(3)
  })

  test('isn’t waited for if there is none, whatever number a link contains', async () => {
    const countWaits = keepOldList('/pedido/listar', noOrders)
    // Without a sent order, no code counts as new, so "0" is looked up once and then given up.
    expect(await openList(hugo, '0')).toMatchObject({ failure: undefined, hasOrdersInPeriod: false })
    expect(countWaits()).toBe(0)
  })

  test('isn’t waited for if the list has it, or once the customer has chosen another period', async () => {
    const { countWaits } = placeOrder(hugo, Infinity)
    const controller = createController(hugo)
    // The customer changes the filter during the first wait. `isStillNeeded` then returns false,
    // which ends the waiting after one round instead of three.
    vi.mocked(waiting.wait).mockImplementation(() => controller.setPeriodFilter('6-meses'))
    await vi.waitFor(() => expect(controller.isLoading).toBe(false))
    await waitForIdleNetwork()
    expect([countWaits(), controller.period]).toEqual([1, '6-meses'])
    sandbox.heal()
    // The order still counts as new, but now the first list contains it, so the count stays at 1.
    await openList(hugo)
    expect(countWaits()).toBe(1)
  })
})
