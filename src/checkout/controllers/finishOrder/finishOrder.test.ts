import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { advanceClockUntilDone, ana, createCheckoutWithPayment, drill, signInAna } from '#/checkout/controllers/fixtures'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { earlierOrders, placedOrders } from '#/checkout/repository/phoneCart'
import { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { wait } from '#/platform/wait'
import { replaceAll, stack } from '#/routes/stack'
import { type Order, orders, setPaymentState } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { setCoupon } from '../operations/discounts'
import { finishOrder } from '../operations/order'
import { setPayment } from '../operations/payment'
import { resolvePendingOrder } from '../operations/pendingOrder'
import { BilletController } from './BilletController'
import { ConfirmingOrderController } from './ConfirmingOrderController'
import { FinishOrderController } from './FinishOrderController'
import { PaymentMessages } from './PaymentMessages'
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
  await advanceClockUntilDone(look())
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
  scope.checkoutController = await createCheckoutWithPayment(...products)
  const [, order] = await finishOrder(scope.checkoutController, ana)
  scope.checkoutController.reseteAll()
  return Object.assign(order!, { payment })
}

const message = (codigo: string, ...statuses: string[]) =>
  PayloadStatusWebSocketModel.fromJson({ codigo, data: { payments: statuses.map(status => ({ paymentType: 'CC', status })) } })

/** The page after an order, and the way to let the bank speak. */
function follow(order: FinishOrderModel, customer = ana.idClient) {
  const channel = new PayloadServiceSocket(customer)
  const controller = new FinishOrderController(order, new PaymentMessages(order.orderId, channel))
  onTestFinished(() => controller.dispose())
  const tell = (...latest: PayloadStatusWebSocketModel[]) => {
    channel.messages.value = [...channel.messages.value, ...latest]
  }
  return { controller, channel, tell, status: () => controller.status?.paymentStatus }
}

describe('the bank’s word', () => {
  test('the latest on this order counts; one that says nothing, or speaks of an earlier order, doesn’t', async () => {
    const order = await placed('C', drill)
    const { tell, status } = follow(order)
    placedOrders.set([77, Number(order.orderId)])
    earlierOrders.set({ clientId: ana.idClient, orderIds: [78], readAt: Date.now() })
    for (const [next, expected] of [
      [message(order.orderId, 'ATIVO'), 'ATIVO'],
      [message('77', 'CANCELADO'), 'ATIVO'],
      [message('78', 'APROVADO'), 'ATIVO'],
      [message(order.orderId), 'ATIVO'],
      [message(order.orderId, 'AUTORIZADO'), 'AUTORIZADO'],
      [message('', 'APROVADO'), 'APROVADO'],
    ] as const) {
      tell(next)
      expect(status()).toBe(expected)
    }
  })

  const [ofAna = '', ofCompany = ''] = [1001, 2001].map(buyer => String(orders.find(({ customer }) => customer === buyer)?.id))

  test.each([
    ['a refused card of another phone', ofAna, 'CANCELADO', 1001, false],
    ['a PIX that another phone has paid', ofAna, 'APROVADO', 1001, false],
    ['an order for another company of the same buyer', ofCompany, 'APROVADO', 1002, false],
    ['what names no order', '12', 'APROVADO', 1001, true],
  ])('%s, before and after the bank has spoken of this order', async (_, number, verdict, customer, counts) => {
    const order = await placed('C', drill)
    earlierOrders.set(null)
    for (const before of [undefined, 'ATIVO']) {
      const { tell, status } = follow(order, customer)
      if (before) tell(message(order.orderId, before))
      const release = sandbox.hold('/pedido/listar')
      tell(message(number, verdict))
      expect(status()).toBe(before)
      await release()
      expect(status()).toBe(counts ? verdict : before)
    }
  })

  test('while nobody can tell whose it is, it doesn’t count', async () => {
    const { tell, status } = follow(await placed('C', drill))
    earlierOrders.set(null)
    const asked = vi.spyOn(globalThis, 'fetch')
    onTestFinished(() => asked.mockRestore())
    sandbox.answer('/pedido/listar', 503)
    tell(message(ofAna, 'CANCELADO'))
    await Promise.all(asked.mock.results.map(({ value }) => value))
    for (let turns = 0; turns < 5; turns++) await new Promise(setImmediate)
    expect([asked.mock.calls.join().includes('/pedido/listar'), status()]).toEqual([true, undefined])
  })
})

describe('the end of a PIX, missed by a phone that slept: the order tells it', () => {
  test.each<[string, (order: Order) => void, string]>([
    ['it is awaited', () => {}, 'ATIVO'],
    ['it was paid', order => setPaymentState(order, 'paid'), 'APROVADO'],
    ['its code has run out', order => setPaymentState(order, 'refused'), 'CANCELADO'],
  ])('%s', async (_, end, expected) => {
    const order = await placed('PX', drill)
    const pages = [follow(order), follow(order)]
    for (const { tell } of pages) tell(message(order.orderId, 'ATIVO'))
    end(orders[0]!)
    const [isBack, isSeen] = pages
    for (const [{ controller, tell }, wake] of [
      [isBack!, () => isBack!.channel.openings.value++],
      [isSeen!, isSeen!.controller.refreshPixStatus],
    ] as const) {
      const release = sandbox.hold('/pedido/detalhes')
      void wake()
      await release()
      // an older word may come late
      tell(message(order.orderId, 'ATIVO'))
      expect(controller.pixStatus).toBe(expected)
    }
  })
})

test.each([
  ['a step that this version doesn’t know', [{ ponto: 'APG', descricaoTracking: 'Aguardando seu PIX' }], 'ATIVO'],
  ['a paid one', [{ descricaoTracking: 'Pagamento aprovado' }, { descricaoTracking: 'Na fila do estoque' }], 'APROVADO'],
  ['its invoice', [{ descricaoTracking: 'PIX recebido' }, { ponto: 'NFS', descricaoTracking: 'NF-e' }], 'APROVADO'],
])('whether a PIX is paid, told by %s', async (_, tracking, expected) => {
  const order = await placed('PX', drill)
  const { controller, tell } = follow(order)
  tell(message(order.orderId, 'ATIVO'))
  sandbox.answer('/pedido/detalhes', 200, { results: { codPedido: order.orderId, entregas: [{ tracking }] } })
  await controller.refreshPixStatus()
  expect(controller.pixStatus).toBe(expected)
})

test.each([
  ['PX', false],
  ['B', false],
  ['C', true],
] as const)('an order by %s counts as told once its page has been seen: %s, or left', async (payment, isTold) => {
  const order = await placed(payment, drill)
  const told = () => !!scope.checkoutController.sentOrder?.isTold
  const controller = new FinishOrderController(order)
  await wait(400)
  expect(told()).toBe(isTold)
  // while it is open nothing else tells it
  void replaceAll('FinishOrderPage', { orderId: order.orderId, order })
  await resolvePendingOrder(scope.checkoutController)
  expect([told(), notices]).toEqual([isTold, []])
  controller.dispose()
  expect(told()).toBe(true)
})

describe('where the bank and the order differ, the later word on a PIX holds', () => {
  type Step = 'ATIVO' | 'CANCELADO' | 'APROVADO' | 'ask' | 'answer' | 'paid' | 'refused' | 'look' | 'fail'

  test.each<[string, Step[], string | undefined]>([
    ['the bank approves what the order gave up', ['refused', 'ask', 'answer', 'APROVADO'], 'APROVADO'],
    ['an older word comes after the approval', ['APROVADO', 'ATIVO'], 'APROVADO'],
    ['the order was paid, though the bank gave it up', ['CANCELADO', 'paid', 'ask', 'answer'], 'APROVADO'],
    ['the bank repeats itself', ['CANCELADO', 'paid', 'ask', 'answer', 'CANCELADO'], 'APROVADO'],
    ['the order still waits for what the bank gave up', ['CANCELADO', 'ask', 'answer'], 'CANCELADO'],
    ['the bank gives it up while the order answers', ['ATIVO', 'paid', 'ask', 'CANCELADO', 'answer'], 'CANCELADO'],
    ['a later look that fails takes nothing away', ['ATIVO', 'refused', 'ask', 'fail', 'look', 'answer'], 'CANCELADO'],
    ['an older look answers last', ['ATIVO', 'ask', 'paid', 'look', 'answer'], 'APROVADO'],
  ])('%s', async (_, steps, expected) => {
    const order = await placed('PX', drill)
    const { controller, tell } = follow(order)
    let release = async () => {}
    for (const step of steps) {
      if (step === 'paid' || step === 'refused') setPaymentState(orders[0]!, step)
      else if (step === 'ask') {
        release = sandbox.hold('/pedido/detalhes')
        void controller.refreshPixStatus()
        await new Promise(setImmediate)
      } else if (step === 'answer') await release()
      else if (step === 'look') await controller.refreshPixStatus()
      else if (step === 'fail') sandbox.answer('/pedido/detalhes', 500)
      else tell(message(order.orderId, step))
    }
    expect(controller.pixStatus).toBe(expected)
  })
})

describe('the order is made anew', () => {
  test.each([
    ['without a discount', '', []],
    ['with a coupon, which the new cart lacks', 'TORVALE10', ['O desconto foi retirado. Aplique-o de novo no pagamento.']],
  ])('its products are the cart: %s', async (_, coupon, told) => {
    const checkout = await createCheckoutWithPayment(drill)
    scope.checkoutController = checkout
    if (coupon) await setCoupon(checkout, coupon)
    await setPayment(checkout, 'PX')
    const [, order] = await finishOrder(checkout, ana)
    checkout.reseteAll()
    const controller = new FinishOrderController(order!)
    await Promise.all([controller.remakeOrder(), controller.remakeOrder()])
    expect([pages(), checkout.totalQuantity, notices]).toEqual([['HomePage', 'CartPage'], 1, told])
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
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
    sandbox.answer('pix.sandbox/pedido', 404)
    const controller = new PixController(order)
    expect(controller.progress).toBe(0.03)
    await until(() => controller.progress === undefined)
    await advanceClockUntilDone(controller.retry())
    expect([controller.code, notices]).toEqual(['', ['Erro ao recuperar código pix. Tente novamente']])
    sandbox.heal()
    sandbox.answer('pix.sandbox/pedido', 200, { records: { qrCode: '0002', dataValidade: '30/12/2026 14:30:00' } })
    await advanceClockUntilDone(controller.retry())
    expect([controller.code, controller.expiry, notices.length]).toEqual(['0002', '30/12/2026 14:30:00', 1])
  })

  test('of the shop: a charge that failed with the order is made by a tap, once', async () => {
    const order = await placed('PX', drill)
    const controller = new PixController(order)
    await Promise.all([controller.retry(), controller.retry()])
    expect(controller.code).toBe(orders[0]!.pix!.code)
  })

  test('of the shop: while nobody can tell whether a lost answer has left a charge, no second one is asked for', async () => {
    const controller = new PixController(await placed('PX', drill))
    sandbox.lose('/registro')
    await controller.retry()
    sandbox.heal()
    sandbox.answer('pix.sandbox/pedido', 503)
    const asked = vi.spyOn(globalThis, 'fetch')
    await controller.retry()
    expect(asked.mock.calls.map(String).filter(address => address.includes('/registro'))).toEqual([])
    sandbox.heal()
    await controller.retry()
    expect(controller.code).toBe(orders[0]!.pix!.code)
  })
})

describe('billet', () => {
  test('of other shops: it is waited for, and found', async () => {
    const order = await placed('B', marketplace)
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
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
    await controller.retry()
    expect([controller.hasBillet, notices]).toEqual([false, ['Erro ao recuperar boleto.']])
    sandbox.heal()
    await controller.retry()
    expect([order.digitalLine.length > 0, notices.length]).toEqual([true, 1])
  })
})

describe('an order that nobody knows of', () => {
  test.each([
    ['it arrived after all', () => sandbox.lose('/pedido/gravar'), ['HomePage', 'OrdersPage']],
    ['it never did: the cart is back', () => sandbox.drop('/pedido/gravar'), ['HomePage', 'CartPage']],
  ])('it is looked for until it is clear: %s', async (_, fail, expected) => {
    scope.checkoutController = await createCheckoutWithPayment(drill)
    const before = orders.length
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
    fail()
    sandbox.drop('/pedido/listar')
    const [, order] = await advanceClockUntilDone(finishOrder(scope.checkoutController, ana))
    expect(order?.returnOrder).toBe('confirmando')
    const controller = new ConfirmingOrderController()
    await until(() => !controller.isChecking)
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
    expect([controller.isSelectionMissing, notices]).toEqual([true, []])
    controller.choose(controller.professions[1])
    await controller.send()
    expect(notices).toEqual([expect.stringContaining('Parabéns')])
    expect(scope.userController.user!.profession).toBe(controller.professions[1])
  })

  test('without the list the customer writes; what never arrives is told, what arrives is rewarded though its answer is lost', async () => {
    sandbox.drop('/profissoes')
    const controller = new ProfessionController(await placed('PX', drill))
    controller.choose(controller.professions[0])
    controller.type(' Luthier ')
    sandbox.drop('/cliente/profissao')
    await Promise.all([controller.send(), controller.send()])
    expect([controller.isOther, controller.typed, notices]).toEqual([true, ' Luthier ', ['Falha ao enviar profissão']])
    sandbox.lose('/cliente/profissao')
    await controller.send()
    expect([record.profissao?.profissao, notices.at(-1)]).toEqual(['Luthier', expect.stringContaining('Parabéns')])
  })
})
