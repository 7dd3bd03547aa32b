import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ana, drill, inTime, readyToOrder, signInAna } from '#/checkout/controllers/fixtures'
import { earlierOrders, placedOrders } from '#/checkout/repository/phoneCart'
import { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { wait } from '#/platform/wait'
import { replaceAll, stack } from '#/routes/stack'
import { orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { finishOrder } from '../operations/order'
import { BilletController } from './BilletController'
import { ConfirmingOrderController } from './ConfirmingOrderController'
import { FinishOrderController } from './FinishOrderController'
import { PixController } from './PixController'
import { ProfessionController } from './ProfessionController'

const marketplace = 1014

let notices: string[]
const pages = () => stack.entries.map(({ name }) => name)

/** Lets a false clock run until it holds. */
async function until(holds: () => boolean) {
  const look = async () => {
    while (!holds()) await wait(500)
  }
  await inTime(look())
}

beforeEach(() => {
  localStorage.clear()
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  Object.assign(Data.genericConfig, { bitMktplacePix: true, bitMktplaceBoleto: true })
  signInAna()
  void replaceAll('FinishOrderPage', { orderId: '' })
  return () => void vi.useRealTimers()
})

async function placed(payment: 'PX' | 'B' | 'C', ...products: number[]) {
  scope.checkoutController = await readyToOrder(...products)
  const [, order] = await finishOrder(scope.checkoutController, ana)
  scope.checkoutController.reseteAll()
  return Object.assign(order!, { payment })
}

describe('the bank’s word', () => {
  const message = (codigo: string, ...statuses: string[]) =>
    PayloadStatusWebSocketModel.fromJson({
      codigo,
      data: { payments: statuses.map(status => ({ paymentType: 'CC', status })) },
    })

  test('the latest on this order counts; one that says nothing, or speaks of an earlier order, doesn’t', async () => {
    const order = await placed('C', drill)
    const channel = new PayloadServiceSocket(() => {}, ana.idClient)
    channel.messages.value = [message(order.orderId, 'ATIVO')]
    const controller = new FinishOrderController(order, channel)
    expect(controller.status?.paymentStatus).toBe('ATIVO')
    placedOrders.set([77, Number(order.orderId)])
    earlierOrders.set({ clientId: ana.idClient, orderIds: [78], readAt: Date.now() })
    for (const [next, status] of [
      [message('77', 'CANCELADO'), 'ATIVO'],
      [message('78', 'APROVADO'), 'ATIVO'],
      [message(order.orderId), 'ATIVO'],
      [message(order.orderId, 'APROVADO'), 'APROVADO'],
    ] as const) {
      channel.messages.value = [...channel.messages.value, next]
      expect(controller.status?.paymentStatus).toBe(status)
    }
    controller.dispose()
  })
})

describe('the order is made anew', () => {
  test('its products are the cart', async () => {
    const controller = new FinishOrderController(await placed('PX', drill))
    await Promise.all([controller.remakeOrder(), controller.remakeOrder()])
    expect([pages(), scope.checkoutController.totalQuantity, notices]).toEqual([['HomePage', 'CartPage'], 1, []])
    controller.dispose()
  })

  test('refused, the customer is told and stays', async () => {
    const controller = new FinishOrderController(await placed('PX', drill))
    sandbox.drop('/pedido/refazerpedido')
    await controller.remakeOrder()
    expect([pages(), notices, controller.isRemaking]).toEqual([['FinishOrderPage'], [expect.any(String)], false])
    controller.dispose()
  })
})

describe('PIX', () => {
  test('of other shops: six looks for the code, then one for each tap, and no charge of the shop’s own', async () => {
    const order = await placed('PX', marketplace)
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
    sandbox.answer('pix.sandbox/pedido', 404)
    const controller = new PixController(order)
    expect(controller.progress).toBe(0.03)
    await until(() => controller.progress === undefined)
    await inTime(controller.ask())
    expect([controller.code, notices]).toEqual(['', ['Erro ao recuperar código pix. Tente novamente']])
    sandbox.heal()
    sandbox.answer('pix.sandbox/pedido', 200, { records: { qrCode: '0002', dataValidade: '30/12/2026 14:30:00' } })
    await inTime(controller.ask())
    expect([controller.code, controller.expiry, notices.length]).toEqual(['0002', '30/12/2026 14:30:00', 1])
  })

  test('of the shop: a charge that failed with the order is made by a tap, once', async () => {
    const order = await placed('PX', drill)
    const controller = new PixController(order)
    await Promise.all([controller.ask(), controller.ask()])
    expect(controller.code).toBe(orders[0]!.pix!.code)
  })

  test('of the shop: while nobody can tell whether a lost answer has left a charge, no second one is asked for', async () => {
    const controller = new PixController(await placed('PX', drill))
    sandbox.lose('/registro')
    await controller.ask()
    sandbox.heal()
    sandbox.answer('pix.sandbox/pedido', 503)
    const asked = vi.spyOn(globalThis, 'fetch')
    await controller.ask()
    expect(asked.mock.calls.map(String).filter(address => address.includes('/registro'))).toEqual([])
    sandbox.heal()
    await controller.ask()
    expect(controller.code).toBe(orders[0]!.pix!.code)
  })
})

describe('billet', () => {
  test('of other shops: it is waited for, and found', async () => {
    const order = await placed('B', marketplace)
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
    const controller = new BilletController(order)
    expect(controller.isSearching).toBe(true)
    await until(() => !controller.isSearching)
    expect(order).toMatchObject({
      bank: '',
      urlBillet: expect.stringMatching(/^https/),
      digitalLine: expect.stringMatching(/^\d/),
    })
  })

  test('of the shop: one that failed with the order is made by a tap', async () => {
    const order = await placed('B', drill)
    const controller = new BilletController(order)
    sandbox.drop('billet.sandbox')
    await controller.ask()
    expect([controller.isThere, notices]).toEqual([false, ['Erro ao recuperar boleto.']])
    sandbox.heal()
    await controller.ask()
    expect([order.digitalLine.length > 0, notices.length]).toEqual([true, 1])
  })
})

describe('an order that nobody knows of', () => {
  test.each([
    ['it arrived after all', () => sandbox.lose('/pedido/gravar'), ['HomePage', 'OrdersPage']],
    ['it never did: the cart is back', () => sandbox.drop('/pedido/gravar'), ['HomePage', 'CartPage']],
  ])('it is looked for until it is clear: %s', async (_, fail, expected) => {
    scope.checkoutController = await readyToOrder(drill)
    const before = orders.length
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
    fail()
    sandbox.drop('/pedido/listar')
    const [, order] = await inTime(finishOrder(scope.checkoutController, ana))
    expect(order?.returnOrder).toBe('confirmando')
    const controller = new ConfirmingOrderController()
    await until(() => !controller.isLooking)
    expect(pages()).toEqual(['FinishOrderPage'])
    sandbox.heal()
    await until(() => pages().length > 1)
    controller.dispose()
    expect([pages(), orders.length - before]).toEqual([expected, expected[1] === 'OrdersPage' ? 1 : 0])
  })
})

describe('profession', () => {
  const { record } = findCustomer(ana.idClient)!
  const { profissao } = record
  beforeEach(() => {
    record.profissao = undefined
    return () => void Object.assign(record, { profissao })
  })

  test('nothing chosen sends nothing; one of the list earns the reward and isn’t asked again', async () => {
    const controller = new ProfessionController(await placed('PX', drill))
    await vi.waitFor(() => expect(controller.professions.length).toBeGreaterThan(1))
    await controller.send()
    expect([controller.isMissing, notices]).toEqual([true, []])
    controller.choose(controller.professions[1])
    await controller.send()
    expect(notices).toEqual([expect.stringContaining('Parabéns')])
    expect(scope.userController.user!.profession).toBe(controller.professions[1])
  })

  test('without the list the customer writes; a lost answer is told, and nothing sent twice', async () => {
    sandbox.drop('/profissoes')
    const controller = new ProfessionController(await placed('PX', drill))
    controller.choose(controller.professions[0])
    controller.type(' Luthier ')
    sandbox.drop('/cliente/profissao')
    await Promise.all([controller.send(), controller.send()])
    expect([controller.isOther, controller.typed, notices]).toEqual([true, ' Luthier ', ['Falha ao enviar profissão']])
  })
})
