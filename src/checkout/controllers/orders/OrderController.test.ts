import { describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CompanyModel } from '#/core/models/CompanyModel'
import { UserModel } from '#/core/models/UserModel'
import type { UserController } from '#/user/controllers/UserController'
import { addOrder, orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { OrderController, preloadOrders } from './OrderController'

const [ana, marcos, bruno, elisa] = [1001, 1002, 1003, 1006]
const monthsAgo = (months: number) => new Date(Date.now() - months * 31 * 24 * 60 * 60 * 1000)

async function listOf(code: number, orderCode?: string, early?: ReturnType<typeof preloadOrders>) {
  const { record, companies } = findCustomer(code)!
  const user = Object.assign(UserModel.fromJson(record), { companies: companies.map(CompanyModel.fromJson) })
  const controller = new OrderController(user, orderCode, early)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

const customersOf = ({ orders }: OrderController) => [...new Set(orders.map(({ idClient }) => idClient))].sort()

test('pages follow each other, without an order twice when one was placed meanwhile', async () => {
  const controller = await listOf(ana)
  expect(controller).toMatchObject({ hasMore: true, openOrder: controller.orders[0]!.id })
  addOrder({ ...orders[0]!, customer: ana })
  await controller.loadMore()
  const ids = controller.orders.map(({ id }) => id)
  expect(ids.length).toBeGreaterThan(10)
  expect(new Set(ids).size).toBe(ids.length)
})

test('what was asked for beside the record of a customer is theirs only, and a retry asks anew', async () => {
  scope.userController = { code: ana, isPerson: true } as UserController
  expect(customersOf(await listOf(bruno, undefined, preloadOrders()))).toEqual([])
  sandbox.drop('')
  const lost = preloadOrders()
  await lost!.latest
  sandbox.heal()
  const controller = await listOf(ana, undefined, lost)
  expect(controller.failure).toEqual({ reason: 'offline' })
  await controller.load()
  expect(customersOf(controller)).toEqual([ana])
})

test('an order that a message names is opened; one that is not there opens nothing', async () => {
  const third = (await listOf(ana)).orders[2]!.id
  expect((await listOf(ana, String(third))).openOrder).toBe(third)
  const { id: old } = addOrder({ ...orders[0]!, customer: ana, date: monthsAgo(20) })
  const { openOrder, orders: shown } = await listOf(ana, String(old))
  expect([openOrder, shown[0]!.id]).toEqual([old, old])
  expect((await listOf(ana, '1')).openOrder).toBeUndefined()
})

test('whoever has bought nothing lately sees the shortest period with orders; whoever never has, no periods', async () => {
  addOrder({ ...orders[0]!, customer: elisa, date: monthsAgo(8) })
  expect(await listOf(elisa)).toMatchObject({ period: '12-meses', hasOrdersInPeriod: true, orders: [{ idClient: elisa }] })
  expect(await listOf(bruno)).toMatchObject({ period: '24-meses', hasOrdersInPeriod: false, orders: [], failure: undefined })
})

test('a buyer for companies sees the orders of all of them, or of one', async () => {
  const controller = await listOf(marcos)
  expect(customersOf(controller)).toEqual([1002, 2001, 2002])
  await controller.setCompanyFilter(controller.user.companies[1])
  expect(customersOf(controller)).toEqual([2002])
  expect(controller.openOrder).toBeUndefined()
})

describe('without an answer', () => {
  test('a list is not taken for an empty one', async () => {
    sandbox.drop('')
    const controller = await listOf(elisa)
    expect(controller).toMatchObject({ failure: { reason: 'offline' }, hasOrdersInPeriod: true })
    sandbox.heal()
    await controller.load()
    expect(controller).toMatchObject({ failure: undefined, orders: [{ idClient: elisa }] })
  })

  test('what is shown stays, and the same page is asked again', async () => {
    const controller = await listOf(ana)
    sandbox.answer('/pedido/listar', 500)
    await controller.loadMore()
    expect(controller).toMatchObject({ failure: { reason: 'failing' }, orders: { length: 10 } })
    sandbox.heal()
    await controller.load()
    expect(controller.orders.length).toBeGreaterThan(10)
  })
})

test('of two filters the last one counts, whichever answer comes first', async () => {
  const controller = await listOf(marcos)
  const [one, other] = controller.user.companies
  await Promise.all([controller.setCompanyFilter(one), controller.setCompanyFilter(other)])
  expect(customersOf(controller)).toEqual([2002])
})
