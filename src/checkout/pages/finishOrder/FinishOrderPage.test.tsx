/*
 * Runs the order result page inside the page stack and checks what the customer sees as the
 * payment status changes, after a return to the app, after a reload and after a sign-out. The
 * tests build an order, put it on the stack with replaceAll, and then play the bank by writing
 * messages to a socket object that they share with PaymentMessages, or the server by giving the
 * sandbox an answer. For PIX they also check when the result counts as seen.
 */
import { act, cleanup, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { PaymentMessages } from '#/checkout/controllers/finishOrder/PaymentMessages'
import { ana, signInAna } from '#/checkout/controllers/fixtures'
import { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { SentOrder } from '#/checkout/repository/phoneCart'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { PageStack } from '#/routes/PageStack'
import { expectTexts, getTop, tap } from '#/routes/pageTest'
import { closeCustomerPagesAndReopenOthers, goBack, push, registerPage, replaceAll, stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
import { FinishOrderPage } from './FinishOrderPage'

// The checkout controller is new for each test, so a `sentOrder` set by one test can't count in
// the next.
beforeEach(() => {
  signInAna()
  scope.checkoutController = new CheckoutController()
  registerPage('FinishOrderPage', FinishOrderPage)
})

// Unmounts the rendered pages. Otherwise the queries of the next test would also find the texts
// and buttons of the last one.
afterEach(cleanup)

/**
 * Builds a placed order that differs only in its kind of payment. Each call makes its own model,
 * so a test may overwrite fields such as `returnOrder` or `luckyNumber` with Object.assign without
 * changing the order of another test.
 */
const orderBy = (payment: FinishOrderModel['payment']) =>
  FinishOrderModel.create({
    returnOrder: 'sucesso',
    title: 'Já é quase sua!',
    subTitle: 'Pague para efetivar sua compra.',
    orderId: '77',
    payment,
    isNew: false,
    productsMkt: 0,
    valueOrder: 10,
    hasDiscount: false,
    profession: undefined,
    orderInfoClient: { idClient: ana.idClient, typePerson: 'F', isPickupChecked: false, establishmentPickupChecked: null },
    listProducts: [],
    listPaymentsCards: [],
  })

// Each row gives the kind of payment, the final status and the whole text of the live region. The
// test joins the heading and the paragraph with a space, so 'Não foi possível' and 'concluir seu
// pagamento' become one string.
test.each<[FinishOrderModel['payment'], string, string]>([
  ['PX', 'APROVADO', 'Pagamento Aprovado'],
  ['PX', 'CANCELADO', 'Tempo para pagamento expirado'],
  ['C', 'APROVADO', 'Pagamento Aprovado'],
  ['C', 'CANCELADO', 'Não foi possível concluir seu pagamento'],
] as const)(
  'after an order by %s, the page shows and reads out the status %s, and keeps the focus',
  async (payment, status, text) => {
    // The test keeps this channel and also gives it to PaymentMessages, so a message written to it
    // later reaches the page.
    const channel = new PayloadServiceSocket(ana.idClient)
    void replaceAll('FinishOrderPage', {
      orderId: '77',
      order: orderBy(payment),
      paymentMessages: new PaymentMessages('77', channel),
    })
    render(<PageStack />)
    const page = await screen.findByRole('group', { name: 'Já é quase sua! Pague para efetivar sua compra.' })
    // a screen reader reads out changes only if the live region was there before
    const liveRegion = page.querySelector('[aria-live]')!
    // Puts the focus on a button that may vanish with the new status. The last check demands that
    // the focus is still inside the page then, and hasn't dropped to the body.
    screen.getAllByRole('button').at(-1)!.focus()

    // The order calls a card payment 'C', but the bank's message calls it 'CC'. 'PX' is the same
    // in both.
    const data = { payments: [{ paymentType: payment === 'C' ? 'CC' : payment, status }] }
    await act(() => {
      channel.messages.value = [PayloadStatusWebSocketModel.fromJson({ codigo: '77', data })]
    })
    // Compares the DOM node itself, so a live region that was rebuilt with the right text would
    // still fail.
    expect(page.querySelector('[aria-live]')).toBe(liveRegion)
    expect([...liveRegion.querySelectorAll('h1, p')].map(each => each.textContent).join(' ')).toBe(text)
    expect([page.getAttribute('aria-label'), page.contains(document.activeElement)]).toEqual([text, true])
  },
)

// No message comes through the socket here. The event stands for the return to the app, which
// makes the page ask for the order's details, and the tracking entry in that answer turns the
// status into paid. The answer must be in place before the event is sent.
test('a customer who returns from their bank’s app sees that the PIX is paid', async () => {
  const paymentMessages = new PaymentMessages('77', new PayloadServiceSocket(ana.idClient))
  void replaceAll('FinishOrderPage', { orderId: '77', order: orderBy('PX'), paymentMessages })
  render(<PageStack />)
  const tracking = [{ descricaoTracking: 'Pagamento aprovado', corTracking: '#21AD34' }]
  sandbox.answer('/pedido/detalhes', 200, { results: { codPedido: 77, entregas: [{ tracking }] } })
  window.dispatchEvent(new Event('visibilitychange'))
  await screen.findByText('Pagamento Aprovado')
})

/**
 * Replaces `document.hidden` before it sends the event, because the listeners may read the
 * property while the event runs.
 */
const setPhoneLocked = (isLocked: boolean) => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isLocked)
  window.dispatchEvent(new Event('visibilitychange'))
}

// `cover` hides the page before the final status arrives and `uncover` shows it again. The last
// column tells whether the order already counts as seen in between. In the first two rows both
// functions do nothing, so the status is seen at once; in the other two it is seen only after
// `uncover`.
test.each([
  ['paid', 'while the customer sees the page', 'APROVADO', () => {}, () => {}, true],
  ['expired', 'while the customer sees the page', 'CANCELADO', () => {}, () => {}, true],
  ['paid', 'while the phone is locked', 'APROVADO', () => setPhoneLocked(true), () => setPhoneLocked(false), false],
  ['paid', 'below another page', 'APROVADO', () => void push('OrdersPage'), () => void goBack(), false],
])('a PIX that is %s counts as seen once the page shows it: %s', async (_, __, status, cover, uncover, isSeenAtOnce) => {
  const { checkoutController: checkout } = scope
  // isSeen reads `isTold` from this object. Without a sent order it would give undefined, and the
  // checks for false and true would both fail.
  checkout.sentOrder = SentOrder.fromJson({ customer: ana.idClient, orderId: '77' })
  const channel = new PayloadServiceSocket(ana.idClient)
  // Assigns a new array instead of pushing into the old one, so that the channel's value really
  // changes. After two calls it holds both messages, for example ATIVO and then APROVADO.
  const sendStatus = (newStatus: string) => {
    const data = { payments: [{ paymentType: 'PX', status: newStatus }] }
    channel.messages.value = [...channel.messages.value, PayloadStatusWebSocketModel.fromJson({ codigo: '77', data })]
  }
  const isSeen = () => checkout.sentOrder?.isTold
  registerPage('OrdersPage', () => null)
  const paymentMessages = new PaymentMessages('77', channel)
  void replaceAll('FinishOrderPage', { orderId: '77', order: orderBy('PX'), paymentMessages })
  render(<PageStack />)
  // A status that isn't final must not mark the order as seen, even with the page in full view.
  await act(() => sendStatus('ATIVO'))
  expect(isSeen()).toBe(false)
  await act(cover)
  await act(() => sendStatus(status))
  expect(isSeen()).toBe(isSeenAtOnce)
  await act(uncover)
  expect(isSeen()).toBe(true)
})

const createCard = (cardNumber: string, installmentQuantity: number) =>
  CreditCartModel.create({ cardNumber, slugCard: 'Visa', installmentQuantity, installmentValue: 5 })
/**
 * The instalments differ so that the texts reveal which card a payment was matched with: 1111 must
 * show 2x and 4444 must show 3x.
 */
const cards = [createCard('1111', 2), createCard('4444', 3)]
const byCard = (lastFour: string, status: string, message = '') => ({
  ...{ paymentType: 'CC', brand: 'VISA' },
  ...{ lastFour, status, message },
})
const pix = (status: string) => [{ paymentType: 'PX', status }]
const store = EstablishmentsPickupModel.fromJson({ name: 'Torvale Paulista', street: 'Avenida Paulista', number: '900' })

// `texts` must appear on the page and `others` must not. `colour` is the name of the CSS variable
// that the header has to use as its background.
test.each<[string, 'PX' | 'C', payments: object[], colour: string, texts: string[], others: string[]]>([
  ['a PIX that can be paid', 'PX', pix('ATIVO'), 'success', ['Aguardando pagamento', 'Pagar com Pix'], ['Retire na Loja']],
  [
    'a paid PIX',
    'PX',
    pix('APROVADO'),
    'success',
    ['pelo pix à vista', 'Retire na Loja Você', '3 Números da Sorte', 'Responda e ganhe'],
    ['Aguardando', 'Pagar com Pix'],
  ],
  [
    'an expired PIX',
    'PX',
    pix('CANCELADO'),
    'danger',
    ['O prazo para o pagamento via PIX expirou.', 'Refazer pedido'],
    ['Pagar com'],
  ],
  [
    'a card in progress',
    'C',
    [byCard('1111', 'EM PROCESSAMENTO')],
    'success',
    ['Já é quase sua!', 'Retire na Loja'],
    ['em análise', 'Sorte'],
  ],
  [
    'an authorised card',
    'C',
    [byCard('1111', 'AUTORIZADO')],
    'pending',
    ['Status: Pagamento em análise', 'pré-reserva'],
    ['Refazer'],
  ],
  [
    'a refused card',
    'C',
    [byCard('1111', 'CANCELADO', 'Limite insuficiente')],
    'danger',
    ['VISA **** **** **** 1111 Você pagará 2x R$ 5,00 Limite insuficiente', 'verifique o limite do seu cartão', 'Refazer pedido'],
    ['Retire na Loja', 'reembolsado', 'Detalhes do pedido'],
  ],
  [
    'a refused card and one that the bank still checks',
    'C',
    [byCard('4444', 'CANCELADO', 'Cartão expirado'), byCard('1111', 'EM PROCESSAMENTO', 'Em análise')],
    'danger',
    ['4444 Você pagará 3x R$ 5,00 Cartão expirado', '1111 Você pagará 2x R$ 5,00 Em análise', 'caso ele seja aprovado'],
    [],
  ],
  [
    'a refused card and an approved one',
    'C',
    [byCard('4444', 'CANCELADO', 'Cartão expirado'), byCard('1111', 'APROVADO', 'Aprovado')],
    'danger',
    ['será automaticamente cancelada', 'reembolsado'],
    ['caso ele seja aprovado'],
  ],
])('the result of a pickup with %s', async (_, payment, payments, colour, texts, others) => {
  Object.assign(Data.appConfig, { showQRCodeRetira: true })
  const order = orderBy(payment)
  // Gives the order as many cards as there are payments. In the rows with two, the bank names 4444
  // first while the order has 1111 first, so matching them by position would show the wrong
  // instalments.
  Object.assign(order, { luckyNumber: 3, listPaymentsCards: cards.slice(0, payments.length) })
  Object.assign(order.orderInfoClient, { isPickupChecked: true, establishmentPickupChecked: store })
  const channel = new PayloadServiceSocket(ana.idClient)
  // The message is in the channel before the page renders, so this test covers the first render
  // with a known status, not a change of it.
  channel.messages.value = [PayloadStatusWebSocketModel.fromJson({ codigo: '77', data: { payments } })]
  void replaceAll('FinishOrderPage', { orderId: '77', order, paymentMessages: new PaymentMessages('77', channel) })
  render(<PageStack />)
  await expectTexts(texts, others)
  expect(getTop().querySelector('header')!.style.background).toBe(`var(--${colour})`)
})

test('the billet of another shop comes some time after the order', async () => {
  // Fakes only the timeouts, so dates and promises keep working as usual. The sandbox has its
  // answer ready from the start, yet the page has to show the search text until the fake ten
  // seconds have passed.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  Object.assign(Data.genericConfig, { bitMktplaceBoleto: true })
  const results = { urlPdf: 'https://banco.sandbox/77.pdf', linhaDigitavel: '23790.77', dataVencimento: '2027-01-06' }
  sandbox.answer('billet.sandbox', 200, { results })
  void replaceAll('FinishOrderPage', { orderId: '77', order: Object.assign(orderBy('B'), { productsMkt: 1 }) })
  render(<PageStack />)
  await expectTexts(['Buscando boleto, aguarde...'], ['Copiar Código', 'Imprimir boleto'])
  await vi.advanceTimersByTimeAsync(10_000)
  await expectTexts(['Vencimento dia 06/01/2027', '23790.77 Copiar Código'], ['Buscando'])
  // The spy keeps the tap from opening a window and records the address that the page asked for.
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  await tap('Imprimir boleto')
  expect(open.mock.calls[0]![0]).toBe(results.urlPdf)
})

// The order still has 'B' as its payment, which proves that the failure takes precedence: neither
// the billet nor its due date may appear.
test('an order that wasn’t placed has no details, and can’t be paid', async () => {
  const order = Object.assign(orderBy('B'), { returnOrder: 'erro', title: 'Erro ao fechar o pedido', orderId: '' })
  void replaceAll('FinishOrderPage', { orderId: '', order })
  render(<PageStack />)
  await expectTexts(['Erro ao fechar o pedido', 'Voltar ao carrinho'], ['Detalhes do pedido', 'Aguardando', 'Vencimento'])
})

// Leaving out `order` stands for the reload, after which only `orderId` is left. An empty id leads
// to the cart.
test.each([
  ['of an order opens the order', '77', 'OrdersPage', { orderCode: '77' }],
  ['without an order opens the cart', '', 'CartPage', {}],
])('after a reload, a result %s', async (_, orderId, page, params) => {
  registerPage('OrdersPage', () => null)
  registerPage('CartPage', () => null)
  void replaceAll('FinishOrderPage', { orderId })
  render(<PageStack />)
  // The redirect runs in an effect after the render, so the stack may not have changed yet when
  // render returns.
  await vi.waitFor(() => expect(stack.top).toMatchObject({ name: page, params }))
})

// Renders nothing and looks only at the stack: the result page must be gone from it, with the home
// page as the single entry.
test('the next customer at this phone doesn’t see the result', () => {
  void replaceAll('FinishOrderPage', { orderId: '77', order: orderBy('B') })
  closeCustomerPagesAndReopenOthers() // runs after a sign-out
  expect(stack.entries.map(({ name }) => name)).toEqual(['HomePage'])
})
