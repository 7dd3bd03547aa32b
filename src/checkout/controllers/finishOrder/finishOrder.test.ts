/*
 * Runs the controllers behind the result page of an order against a sandbox that plays the
 * service, and checks what a customer would see: statuses, pages and notices. Tests place an order
 * through the checkout operations, open a controller on it, then bring messages of the bank or
 * make the sandbox hold, drop, lose or replace answers. They share the page stack, the checkout in
 * `scope`, `notices` and the sandbox's `orders`, so the setup before each test resets the first
 * and the notices. A newly placed order is read back as `orders[0]`. Tests of long waits place
 * their order first and only then switch to a fake clock.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { advanceClockUntilDone, ana, createCheckoutWithPayment, drill, signInAna } from '#/checkout/controllers/fixtures'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { earlierOrders, placedOrders } from '#/checkout/repository/phoneCart'
import { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import { OurSnackbar, snackbarMessage } from '#/core/OurSnackbar'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { wait } from '#/platform/wait'
import { push, replaceAll, stack } from '#/routes/stack'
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

/**
 * The number of a product sold by another shop. An order with it takes the marketplace path, where
 * the app looks for a PIX code or billet instead of creating one.
 */
const marketplace = 1014

/**
 * The texts passed to `snackBarOf` during the current test, oldest first. Tests compare the whole
 * list, so an unexpected extra notice fails them too.
 */
let notices: string[]
const pages = () => stack.entries.map(({ name }) => name)

/** Advances a fake clock until the condition is true. */
async function advanceClockUntil(isTrue: () => boolean) {
  // The condition is read before the first wait, and then after every 500 ms of the clock. A state
  // that lasts less than that can be missed, so wait for one that stays.
  const poll = async () => {
    while (!isTrue()) await wait(500)
  }
  await advanceClockUntilDone(poll())
}

beforeEach(() => {
  localStorage.clear()
  notices = []
  // Collects the text instead of showing it. A test that needs the real snackbar has to restore
  // this mock first.
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  Object.assign(Data.genericConfig, { bitMktplacePix: true, bitMktplaceBoleto: true })
  signInAna()
  // Each test starts with the result page alone on the stack, so `pages()` shows exactly what the
  // tested code opened or replaced.
  void replaceAll('FinishOrderPage', { orderId: '' })
  // Vitest runs the returned function after each test, also after a failed one, so a fake clock
  // can't leak into the next test.
  return () => void vi.useRealTimers()
})

/**
 * Places a real order in the sandbox and empties the cart. The payment letter is written onto the
 * returned order only afterwards, so it decides how the controllers treat the order, not how it
 * was sent.
 */
async function placeOrder(payment: 'PX' | 'B' | 'C', ...products: number[]) {
  scope.checkoutController = await createCheckoutWithPayment(...products)
  const [, order] = await finishOrder(scope.checkoutController, ana)
  scope.checkoutController.reseteAll()
  return Object.assign(order!, { payment })
}

/**
 * Without statuses the list of payments is empty, which gives a message that names an order but
 * says nothing of its payment.
 */
const message = (codigo: string, ...statuses: string[]) =>
  PayloadStatusWebSocketModel.fromJson({ codigo, data: { payments: statuses.map(status => ({ paymentType: 'CC', status })) } })

/** Creates the controller of an order's result, and a function that brings it messages of the bank. */
function openResult(order: FinishOrderModel, customer = ana.idClient) {
  // The customer matters for messages with an unknown number: `PaymentMessages` looks these up
  // among the orders of the channel's customer.
  const channel = new PayloadServiceSocket(customer)
  const controller = new FinishOrderController(order, new PaymentMessages(order.orderId, channel))
  onTestFinished(() => controller.dispose())
  const sendMessage = (message: PayloadStatusWebSocketModel) => {
    // New messages must go at the end of the list, because `PaymentMessages` remembers how many it
    // has checked and reads only those after that position.
    channel.messages.value = [...channel.messages.value, message]
  }
  // `status` is a function so that each call reads the current value. A plain property would keep
  // the one from before the first message.
  return { controller, channel, sendMessage, status: () => controller.latestPaymentMessage?.paymentStatus }
}

describe('messages of the bank', () => {
  test('the latest one about this order counts, but none without a payment or about an earlier order', async () => {
    const order = await placeOrder('C', drill)
    const { sendMessage, status } = openResult(order)
    // This order's own number is in the list too, as after a real purchase. Its messages must
    // still count, so the comparison with the own number has to come before the search in this
    // list.
    placedOrders.set([77, Number(order.orderId)])
    // 78 is only in this second list, so the test fails if either of the two sources is no longer
    // read.
    earlierOrders.set({ clientId: ana.idClient, orderIds: [78], readAt: Date.now() })
    for (const [next, expected] of [
      [message(order.orderId, 'ATIVO'), 'ATIVO'],
      [message('77', 'CANCELADO'), 'ATIVO'],
      [message('78', 'APROVADO'), 'ATIVO'],
      [message(order.orderId), 'ATIVO'],
      [message(order.orderId, 'AUTORIZADO'), 'AUTORIZADO'],
      [message('', 'APROVADO'), 'APROVADO'],
    ] as const) {
      sendMessage(next)
      // Checked without waiting: each of these messages can be judged from what the phone knows.
      // The one with an empty number counts at once, because it has no digits to look up.
      expect(status()).toBe(expected)
    }
  })

  // Evaluated while the tests are collected, before any test places an order, so both numbers
  // belong to orders that the sandbox has from the start.
  const [ofAna = '', ofCompany = ''] = [1001, 2001].map(buyer => String(orders.find(({ customer }) => customer === buyer)?.id))

  // The last column tells whether the message counts in the end. In the third row the order
  // belongs to customer 2001 but the channel to 1002, so it is found only if the lookup also
  // brings the orders of companies. "12" consists of digits, so it needs a lookup, which finds no
  // such order.
  test.each([
    ['a refused card for an order from another phone', ofAna, 'CANCELADO', 1001, false],
    ['a paid PIX for an order from another phone', ofAna, 'APROVADO', 1001, false],
    ['an order for another company of the same buyer', ofCompany, 'APROVADO', 1002, false],
    ['a number that isn’t an order', '12', 'APROVADO', 1001, true],
  ])('%s, before and after the first message about this order', async (_, number, newStatus, customer, counts) => {
    const order = await placeOrder('C', drill)
    // With this list empty, the phone can't recognise the number by itself and has to ask the
    // service.
    earlierOrders.set(null)
    for (const before of [undefined, 'ATIVO']) {
      const { sendMessage, status } = openResult(order, customer)
      if (before) sendMessage(message(order.orderId, before))
      // The answer is held back to check both moments: while the lookup runs the status must stay
      // as it was, and only the answer may change it.
      const release = sandbox.hold('/pedido/listar')
      sendMessage(message(number, newStatus))
      expect(status()).toBe(before)
      await release()
      expect(status()).toBe(counts ? newStatus : before)
    }
  })

  // "a3f1-77" isn't all digits, so it is kept without a lookup. The prepared 500 would make the
  // case unclear and drop the message if one were made. The second code is all digits and is
  // looked up, but a 400 means that the service refused the number, so the message is kept.
  test.each([
    ['a code that can’t be an order’s number', 'a3f1-77', 500],
    ['a number that the service refuses to look up', '90000000000000000001', 400],
  ])('one with %s counts', async (_, code, lookupStatus) => {
    const { sendMessage, status } = openResult(await placeOrder('C', drill))
    sandbox.answer('/pedido/listar', lookupStatus, { message: 'Pedido inválido' })
    sendMessage(message(code, 'CANCELADO'))
    await vi.waitFor(() => expect(status()).toBe('CANCELADO'))
  })

  test('one doesn’t count while it is unclear which order it is about', async () => {
    const { sendMessage, status } = openResult(await placeOrder('C', drill))
    earlierOrders.set(null)
    const requests = vi.spyOn(globalThis, 'fetch')
    onTestFinished(() => requests.mockRestore())
    sandbox.answer('/pedido/listar', 503)
    sendMessage(message(ofAna, 'CANCELADO'))
    // A message that is left out changes nothing that could be waited for. So this waits for the
    // answers themselves, and the turns of the event loop below let the code that reads them
    // finish.
    await Promise.all(requests.mock.results.map(({ value }) => value))
    for (let turns = 0; turns < 5; turns++) await new Promise(setImmediate)
    // The first value proves that the lookup took place. Without it, the test would also pass if
    // the message had simply not been handled yet.
    expect([requests.mock.calls.join().includes('/pedido/listar'), status()]).toEqual([true, undefined])
  })
})

describe('if the phone misses a message about a PIX, the order shows the status', () => {
  test.each<[string, (order: Order) => void, string]>([
    ['not paid yet', () => {}, 'ATIVO'],
    ['paid', order => setPaymentState(order, 'paid'), 'APROVADO'],
    ['expired', order => setPaymentState(order, 'refused'), 'CANCELADO'],
  ])('%s', async (_, changeOrder, expected) => {
    const order = await placeOrder('PX', drill)
    // Two controllers for the same order, one for each way to catch up: the channel connects
    // again, or the page asks for a refresh.
    const [reconnected, reopened] = [openResult(order), openResult(order)]
    for (const { sendMessage } of [reconnected, reopened]) sendMessage(message(order.orderId, 'ATIVO'))
    changeOrder(orders[0]!)
    for (const [{ controller, sendMessage }, wake] of [
      [reconnected, () => reconnected.channel.connectionCount.value++],
      [reopened, reopened.controller.refreshPixStatus],
    ] as const) {
      // Must come before `wake`, so that the request is caught and the status can change only on
      // release.
      const release = sandbox.hold('/pedido/detalhes')
      void wake()
      await release()
      // an older message may arrive late
      sendMessage(message(order.orderId, 'ATIVO'))
      // The late "ATIVO" must not undo a final status that the order has already shown.
      expect(controller.pixStatus).toBe(expected)
    }
  })
})

// The words of the tracking steps decide. "Pagamento não aprovado" contains "aprovado" but is a
// refusal, so a search for that word alone would be wrong. An earlier payment step still counts
// when a later step follows it, and a text that isn't recognised leaves the bank's "ATIVO" in
// place.
test.each([
  ['unknown to this version', [{ ponto: 'APG', descricaoTracking: 'Aguardando seu PIX' }], 'ATIVO'],
  [
    'one after the payment',
    [{ descricaoTracking: 'Pagamento aprovado' }, { descricaoTracking: 'Na fila do estoque' }],
    'APROVADO',
  ],
  ['the payment, with a capital', [{ descricaoTracking: 'Pagamento Aprovado' }], 'APROVADO'],
  ['the payment, in other words', [{ descricaoTracking: 'Pagamento confirmado' }], 'APROVADO'],
  ['a refused payment', [{ descricaoTracking: 'Pagamento não aprovado' }], 'CANCELADO'],
  ['the invoice', [{ descricaoTracking: 'PIX recebido' }, { ponto: 'NFS', descricaoTracking: 'NF-e' }], 'APROVADO'],
])('the status of a PIX if the order’s last step is %s', async (_, tracking, expected) => {
  const order = await placeOrder('PX', drill)
  const { controller, sendMessage } = openResult(order)
  sendMessage(message(order.orderId, 'ATIVO'))
  sandbox.answer('/pedido/detalhes', 200, { results: { codPedido: order.orderId, entregas: [{ tracking }] } })
  await controller.refreshPixStatus()
  expect(controller.pixStatus).toBe(expected)
})

test.each([
  ['PX', false],
  ['B', false],
  ['C', true],
] as const)(
  'an order by %s counts as seen while its page is open: %s, and always once that closes',
  async (payment, isSeenWhileOpen) => {
    const order = await placeOrder(payment, drill)
    const isSeen = () => !!scope.checkoutController.sentOrder?.isTold
    const controller = new FinishOrderController(order)
    // Gives the controller time to mark the order as seen, so that "not seen" for PIX and billet
    // isn't just a check made too early.
    await wait(400)
    expect(isSeen()).toBe(isSeenWhileOpen)
    // While the page is open, no notice announces the order.
    void replaceAll('FinishOrderPage', { orderId: order.orderId, order })
    // Plays the check for a pending order while the result page is on the stack. It must neither
    // announce the order nor mark it as seen.
    await resolvePendingOrder(scope.checkoutController)
    expect([isSeen(), notices]).toEqual([isSeenWhileOpen, []])
    controller.dispose()
    expect(isSeen()).toBe(true)
  },
)

describe('if the bank and the order disagree about a PIX, the newer final status counts', () => {
  /**
   * "paid", "refused": the order changes at the service. "ask", "answer": a lookup of the order starts and ends. "look": a whole
   * lookup. "fail": from now on lookups fail. All others are messages of the bank.
   */
  type Step = 'ATIVO' | 'CANCELADO' | 'APROVADO' | 'ask' | 'answer' | 'paid' | 'refused' | 'look' | 'fail'

  // What counts as newer depends on when a lookup starts, not on when its answer comes. With
  // "paid", "ask", "CANCELADO", "answer", the lookup began before the cancellation, so its "paid"
  // is older and the result is "CANCELADO". A repeated status isn't news: "CANCELADO" after the
  // order was paid leaves "APROVADO". A failed lookup doesn't discard the answer of an earlier one
  // that is still open.
  test.each<[string, Step[], string | undefined]>([
    ['the bank approves a payment that the order shows as refused', ['refused', 'ask', 'answer', 'APROVADO'], 'APROVADO'],
    ['an older message arrives after the approval', ['APROVADO', 'ATIVO'], 'APROVADO'],
    ['the order is paid after the bank has cancelled the payment', ['CANCELADO', 'paid', 'ask', 'answer'], 'APROVADO'],
    ['the bank repeats itself', ['CANCELADO', 'paid', 'ask', 'answer', 'CANCELADO'], 'APROVADO'],
    ['the bank repeats itself after its approval', ['CANCELADO', 'paid', 'look', 'APROVADO', 'CANCELADO'], 'APROVADO'],
    ['the order still waits for a payment that the bank has cancelled', ['CANCELADO', 'ask', 'answer'], 'CANCELADO'],
    ['the bank cancels the payment during a lookup', ['ATIVO', 'paid', 'ask', 'CANCELADO', 'answer'], 'CANCELADO'],
    ['a newer lookup fails', ['ATIVO', 'refused', 'ask', 'fail', 'look', 'answer'], 'CANCELADO'],
    ['an older lookup is answered last', ['ATIVO', 'ask', 'paid', 'look', 'answer'], 'APROVADO'],
  ])('%s', async (_, steps, expected) => {
    const order = await placeOrder('PX', drill)
    const { controller, sendMessage } = openResult(order)
    let release = async () => {}
    for (const step of steps) {
      if (step === 'paid' || step === 'refused') setPaymentState(orders[0]!, step)
      else if (step === 'ask') {
        release = sandbox.hold('/pedido/detalhes')
        void controller.refreshPixStatus()
        // Lets the held request start before the next step changes the order or brings a message,
        // because the cases depend on that sequence.
        await new Promise(setImmediate)
      } else if (step === 'answer') await release()
      else if (step === 'look') await controller.refreshPixStatus()
      else if (step === 'fail') sandbox.answer('/pedido/detalhes', 500)
      else sendMessage(message(order.orderId, step))
    }
    expect(controller.pixStatus).toBe(expected)
  })
})

describe('the products of an order are bought again', () => {
  test.each([
    ['without a discount', '', []],
    ['with a coupon, which the new cart doesn’t have', 'TORVALE10', ['O desconto foi retirado. Aplique-o de novo no pagamento.']],
  ])('they are the new cart: %s', async (_, coupon, expectedNotices) => {
    const checkout = await createCheckoutWithPayment(drill)
    scope.checkoutController = checkout
    if (coupon) await setCoupon(checkout, coupon)
    await setPayment(checkout, 'PX')
    const [, order] = await finishOrder(checkout, ana)
    // Empties the cart, so the quantity of 1 checked below can come only from buying the order
    // again.
    checkout.reseteAll()
    const controller = new FinishOrderController(order!)
    // Two calls at once stand for a double tap. The products must be added once, hence a quantity
    // of 1 and a single cart page.
    await Promise.all([controller.remakeOrder(), controller.remakeOrder()])
    expect([pages(), checkout.totalQuantity, notices]).toEqual([['HomePage', 'CartPage'], 1, expectedNotices])
    controller.dispose()
  })

  test('while another page is open: one notice tells both where the products are and that the discount is gone', async () => {
    // The text is read from `snackbarMessage` here, which the mock of the setup would leave
    // untouched.
    vi.mocked(OurSnackbar.snackBarOf).mockRestore()
    const controller = new FinishOrderController(Object.assign(await placeOrder('PX', drill), { hasDiscount: true }))
    const isRemade = controller.remakeOrder()
    // The request isn't awaited yet, so the customer leaves the page while it is still running.
    // The cart must then not open by itself, and the notice has to say where the products are.
    void push('HomePage')
    await isRemade
    expect(snackbarMessage.value?.text).toMatch(/^Os produtos do pedido estão no seu carrinho\nO desconto foi retirado/)
    controller.dispose()
  })

  test('a failure shows a notice and keeps the page', async () => {
    const controller = new FinishOrderController(await placeOrder('PX', drill))
    sandbox.drop('/pedido/refazerpedido')
    await controller.remakeOrder()
    // `isRemaking` must be false again after the failure, or the customer couldn't try once more.
    expect([pages(), notices, controller.isRemaking]).toEqual([['FinishOrderPage'], [expect.any(String)], false])
    controller.dispose()
  })
})

describe('PIX', () => {
  test('of other shops: the app looks for the code six times, then after each tap, and never creates its own', async () => {
    const order = await placeOrder('PX', marketplace)
    // Only these are faked. `setImmediate` and promises stay real, so requests to the sandbox can
    // still finish while the clock is moved by hand.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
    sandbox.answer('pix.sandbox/pedido', 404)
    const requests = vi.spyOn(globalThis, 'fetch')
    onTestFinished(() => requests.mockRestore())
    const count = (path: string) => requests.mock.calls.filter(([address]) => String(address).includes(path)).length
    const controller = new PixController(order)
    // The constructor starts the first try at once and sets 1 × 0.03 before it waits, so the value
    // is there without any clock movement.
    expect(controller.progress).toBe(0.03)
    await advanceClockUntil(() => controller.progress === undefined)
    // Each try waits 5 seconds before it asks, so the six take about 30 seconds of the fake clock
    // and fill the bar up to 0.18.
    expect(count('pix.sandbox/pedido')).toBe(6)
    await advanceClockUntilDone(controller.reloadCode())
    expect([controller.code, notices]).toEqual(['', ['Erro ao recuperar código pix. Tente novamente']])
    sandbox.heal()
    sandbox.answer('pix.sandbox/pedido', 200, { records: { qrCode: '0002', dataValidade: '30/12/2026 14:30:00' } })
    await advanceClockUntilDone(controller.reloadCode())
    expect([controller.code, controller.expiry, notices.length]).toEqual(['0002', '30/12/2026 14:30:00', 1])
    // Six automatic tries and two taps make 8 lookups. No request to "/registro" means that no
    // code of the shop's own was created.
    expect([count('pix.sandbox/pedido'), count('/registro')]).toEqual([8, 0])
  })

  test('of the shop: if no code was created with the order, a double tap creates one', async () => {
    const order = await placeOrder('PX', drill)
    const controller = new PixController(order)
    // The first call sets `progress` before it awaits anything, so the second sees a running
    // search and returns.
    await Promise.all([controller.reloadCode(), controller.reloadCode()])
    expect(controller.code).toBe(orders[0]!.pix!.code)
  })

  test('of the shop: no second code is created while it is unclear whether there is one', async () => {
    const controller = new PixController(await placeOrder('PX', drill))
    // The request arrives but its answer is lost: the service has a code that the app doesn't know
    // of.
    sandbox.lose('/registro')
    await controller.reloadCode()
    sandbox.heal()
    // The lookup fails with 503, which says neither that a code exists nor that it doesn't.
    // Creating one now could leave the order with two.
    sandbox.answer('pix.sandbox/pedido', 503)
    const requests = vi.spyOn(globalThis, 'fetch')
    await controller.reloadCode()
    expect(requests.mock.calls.map(String).filter(address => address.includes('/registro'))).toEqual([])
    sandbox.heal()
    await controller.reloadCode()
    expect(controller.code).toBe(orders[0]!.pix!.code)
  })
})

describe('billet', () => {
  test('of other shops: the app looks for it until it is there', async () => {
    const order = await placeOrder('B', marketplace)
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
    const controller = new BilletController(order)
    expect(controller.isSearching).toBe(true)
    await advanceClockUntil(() => !controller.isSearching)
    // The found billet is written onto the order itself, so the order is checked rather than the
    // controller.
    expect(order).toMatchObject({
      bank: '',
      urlBillet: expect.stringMatching(/^https/),
      digitalLine: expect.stringMatching(/^\d/),
    })
  })

  test('of the shop: if none was created with the order, a tap creates one', async () => {
    const order = await placeOrder('B', drill)
    const controller = new BilletController(order)
    sandbox.drop('billet.sandbox')
    await controller.reloadBillet()
    expect([controller.hasBillet, notices]).toEqual([false, ['Erro ao recuperar boleto.']])
    sandbox.heal()
    await controller.reloadBillet()
    // Still one notice, the one from the failed tap: a success shows none.
    expect([order.digitalLine.length > 0, notices.length]).toEqual([true, 1])
  })
})

describe('if it is unclear whether an order has arrived', () => {
  // `lose` lets the order arrive and loses the answer, while `drop` stops the request on its way.
  // The app sees the same failure in both cases and can only tell them apart by looking for the
  // order.
  test.each([
    ['the order, if it has arrived', () => sandbox.lose('/pedido/gravar'), ['HomePage', 'OrdersPage']],
    ['the cart, if it hasn’t', () => sandbox.drop('/pedido/gravar'), ['HomePage', 'CartPage']],
  ])('the app looks for it, and finally opens %s', async (_, fail, expected) => {
    scope.checkoutController = await createCheckoutWithPayment(drill)
    const before = orders.length
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
    fail()
    // The order list fails too, so the app can't find out yet, and the order gets the state
    // "confirmando".
    sandbox.drop('/pedido/listar')
    const [, order] = await advanceClockUntilDone(finishOrder(scope.checkoutController, ana))
    expect(order?.returnOrder).toBe('confirmando')
    const controller = new ConfirmingOrderController()
    await advanceClockUntil(() => !controller.isChecking)
    // The checks have paused without a result, so the page has to stay: opening the cart now could
    // lead to a second purchase.
    expect(pages()).toEqual(['FinishOrderPage'])
    sandbox.heal()
    // Nothing is tapped after the service recovers. The controller has to look again by itself.
    await advanceClockUntil(() => pages().length > 1)
    controller.dispose()
    // The number of orders shows that the search didn't send the order again: one more if it had
    // arrived, none if it hadn't.
    expect([pages(), orders.length - before]).toEqual([expected, expected[1] === 'OrdersPage' ? 1 : 0])
  })
})

describe('profession', () => {
  const { record } = findCustomer(ana.idClient)!
  const { profissao } = record
  beforeEach(() => {
    // Any profession in the record is taken as proof that the sent one was saved, so a leftover
    // one would make a failed request look successful.
    record.profissao = undefined
    return () => void Object.assign(record, { profissao })
  })

  test('nothing is sent without a choice; one from the list brings the reward, and isn’t asked for again', async () => {
    const controller = new ProfessionController(await placeOrder('PX', drill))
    await vi.waitFor(() => expect(controller.professions.length).toBeGreaterThan(1))
    await controller.sendProfessionIfChosen()
    expect([controller.isSelectionErrorShown, notices]).toEqual([true, []])
    // "Outros" is added at the end of a loaded list, so index 1 is a profession of the service.
    controller.chooseProfession(controller.professions[1])
    await controller.sendProfessionIfChosen()
    expect(notices).toEqual([expect.stringContaining('Parabéns')])
    expect(scope.userController.user!.profession).toBe(controller.professions[1])
  })

  test('without the list the customer types it; a lost request shows an error, a lost answer brings the reward', async () => {
    sandbox.drop('/profissoes')
    const controller = new ProfessionController(await placeOrder('PX', drill))
    // Without the service's list, "Outros" is the only entry and therefore the first.
    controller.chooseProfession(controller.professions[0])
    controller.setTypedProfession(' Luthier ')
    sandbox.drop('/cliente/profissao')
    // A double tap leads to one error notice. The choice and the typed text, with its spaces, stay
    // in the form for another try.
    await Promise.all([controller.sendProfessionIfChosen(), controller.sendProfessionIfChosen()])
    expect([controller.isOtherChosen, controller.typedProfession, notices]).toEqual([
      true,
      ' Luthier ',
      ['Falha ao enviar profissão'],
    ])
    sandbox.lose('/cliente/profissao')
    await controller.sendProfessionIfChosen()
    // The answer was lost, but the customer's record shows the profession, so the reward appears.
    // The spaces are trimmed only for sending.
    expect([record.profissao?.profissao, notices.at(-1)]).toEqual(['Luthier', expect.stringContaining('Parabéns')])
  })
})
