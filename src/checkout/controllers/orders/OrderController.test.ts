import { describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CompanyModel } from '#/core/models/CompanyModel'
import { UserModel } from '#/core/models/UserModel'
import { waitForIdleNetwork } from '#/core/repository/http'
import type { UserController } from '#/user/controllers/UserController'
import { addOrder, orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { OrderController, preloadOrders } from './OrderController'

const [ana, marcos, bruno, carla, elisa] = [1001, 1002, 1003, 1004, 1006]
const monthsAgo = (months: number) => new Date(Date.now() - months * 31 * 24 * 60 * 60 * 1000)

function createController(code: number, orderCode?: string, preloaded?: ReturnType<typeof preloadOrders>) {
  const { record, companies } = findCustomer(code)!
  const user = Object.assign(UserModel.fromJson(record), { companies: companies.map(CompanyModel.fromJson) })
  return new OrderController(user, orderCode, preloaded)
}

async function openList(...parameters: Parameters<typeof createController>) {
  const controller = createController(...parameters)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

const customersOf = ({ orders }: OrderController) => [...new Set(orders.map(({ idClient }) => idClient))].sort()

test('the next page repeats no order, even if one was placed meanwhile', async () => {
  const controller = await openList(ana)
  expect(controller).toMatchObject({ hasMore: true, openOrderId: controller.orders[0]!.id })
  addOrder({ ...orders[0]!, customer: ana })
  await controller.loadMore()
  const ids = controller.orders.map(({ id }) => id)
  expect(ids.length).toBeGreaterThan(10)
  expect(new Set(ids).size).toBe(ids.length)
})

test('preloaded orders are used only for their own customer, and a retry after a failure loads them again', async () => {
  scope.userController = { code: ana, isPerson: true } as UserController
  expect(customersOf(await openList(bruno, undefined, preloadOrders()))).toEqual([])
  sandbox.drop('')
  const failed = preloadOrders()
  await failed!.ordersRequest
  sandbox.heal()
  const controller = await openList(ana, undefined, failed)
  expect(controller.failure).toEqual({ reason: 'offline' })
  await controller.load()
  expect(customersOf(controller)).toEqual([ana])
})

test('the order from a message is open, and none is if it doesn’t exist', async () => {
  const third = (await openList(ana)).orders[2]!.id
  expect((await openList(ana, String(third))).openOrderId).toBe(third)
  const { id: oldOrder } = addOrder({ ...orders[0]!, customer: ana, date: monthsAgo(20) })
  const { openOrderId, orders: shown } = await openList(ana, String(oldOrder))
  expect([openOrderId, shown[0]!.id]).toEqual([oldOrder, oldOrder])
  expect((await openList(ana, '1')).openOrderId).toBeUndefined()
})

test('without recent orders, the list shows the shortest period that has some; without any, there are no periods', async () => {
  addOrder({ ...orders[0]!, customer: elisa, date: monthsAgo(8) })
  expect(await openList(elisa)).toMatchObject({ period: '12-meses', hasOrdersInPeriod: true, orders: [{ idClient: elisa }] })
  expect(await openList(bruno)).toMatchObject({ period: '24-meses', hasOrdersInPeriod: false, orders: [], failure: undefined })
})

test('a period that the customer selects while the first orders load stays selected', async () => {
  addOrder({ ...orders[0]!, customer: carla, date: monthsAgo(8) })
  const release = sandbox.hold('/pedido/listar')
  const controller = createController(carla)
  await controller.setPeriodFilter('24-meses')
  await release()
  await waitForIdleNetwork()
  expect(controller).toMatchObject({ period: '24-meses', openOrderId: undefined, orders: [{ idClient: carla }] })
})

test('a buyer for companies sees the orders of all of them, or of one', async () => {
  const controller = await openList(marcos)
  expect(customersOf(controller)).toEqual([1002, 2001, 2002])
  await controller.setCompanyFilter(controller.user.companies[1])
  expect(customersOf(controller)).toEqual([2002])
  expect(controller.openOrderId).toBeUndefined()
})

describe('after a failure', () => {
  test('the list doesn’t count as empty', async () => {
    sandbox.drop('')
    const controller = await openList(elisa)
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
    await controller.load()
    expect(controller.orders.length).toBeGreaterThan(10)
  })
})

test('the last selected filter counts, whichever answer comes first', async () => {
  const controller = await openList(marcos)
  const [one, other] = controller.user.companies
  await Promise.all([controller.setCompanyFilter(one), controller.setCompanyFilter(other)])
  expect(customersOf(controller)).toEqual([2002])
})
