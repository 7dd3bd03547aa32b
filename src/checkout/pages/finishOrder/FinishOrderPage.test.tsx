import { act, cleanup, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { PaymentMessages } from '#/checkout/controllers/finishOrder/PaymentMessages'
import { ana, signInAna } from '#/checkout/controllers/fixtures'
import { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { SentOrder } from '#/checkout/repository/phoneCart'
import { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'
import { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import { PageStack } from '#/routes/PageStack'
import { goBack, push, registerPage, replaceAll } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
import { FinishOrderPage } from './FinishOrderPage'

beforeEach(() => {
  signInAna()
  scope.checkoutController = new CheckoutController()
  registerPage('FinishOrderPage', FinishOrderPage)
})

afterEach(cleanup)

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

test.each<[FinishOrderModel['payment'], string, string]>([
  ['PX', 'APROVADO', 'Pagamento Aprovado'],
  ['PX', 'CANCELADO', 'Tempo para pagamento expirado'],
  ['C', 'APROVADO', 'Pagamento Aprovado'],
  ['C', 'CANCELADO', 'Não foi possível concluir seu pagamento'],
] as const)(
  'after an order by %s, the page shows and reads out the status %s, and keeps the focus',
  async (payment, status, text) => {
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
    screen.getAllByRole('button').at(-1)!.focus()

    const data = { payments: [{ paymentType: payment === 'C' ? 'CC' : payment, status }] }
    await act(() => {
      channel.messages.value = [PayloadStatusWebSocketModel.fromJson({ codigo: '77', data })]
    })
    expect(page.querySelector('[aria-live]')).toBe(liveRegion)
    expect([...liveRegion.querySelectorAll('h1, p')].map(each => each.textContent).join(' ')).toBe(text)
    expect([page.getAttribute('aria-label'), page.contains(document.activeElement)]).toEqual([text, true])
  },
)

test('a customer who returns from their bank’s app sees that the PIX is paid', async () => {
  const paymentMessages = new PaymentMessages('77', new PayloadServiceSocket(ana.idClient))
  void replaceAll('FinishOrderPage', { orderId: '77', order: orderBy('PX'), paymentMessages })
  render(<PageStack />)
  const tracking = [{ descricaoTracking: 'Pagamento aprovado', corTracking: '#21AD34' }]
  sandbox.answer('/pedido/detalhes', 200, { results: { codPedido: 77, entregas: [{ tracking }] } })
  window.dispatchEvent(new Event('visibilitychange'))
  await screen.findByText('Pagamento Aprovado')
})

const setPhoneLocked = (isLocked: boolean) => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(isLocked)
  window.dispatchEvent(new Event('visibilitychange'))
}

test.each([
  ['paid', 'while the customer sees the page', 'APROVADO', () => {}, () => {}, true],
  ['expired', 'while the customer sees the page', 'CANCELADO', () => {}, () => {}, true],
  ['paid', 'while the phone is locked', 'APROVADO', () => setPhoneLocked(true), () => setPhoneLocked(false), false],
  ['paid', 'below another page', 'APROVADO', () => void push('OrdersPage'), () => void goBack(), false],
])('a PIX that is %s counts as seen once the page shows it: %s', async (_, __, status, cover, uncover, isSeenAtOnce) => {
  const { checkoutController: checkout } = scope
  checkout.sentOrder = SentOrder.fromJson({ customer: ana.idClient, orderId: '77' })
  const channel = new PayloadServiceSocket(ana.idClient)
  const sendStatus = (newStatus: string) => {
    const data = { payments: [{ paymentType: 'PX', status: newStatus }] }
    channel.messages.value = [...channel.messages.value, PayloadStatusWebSocketModel.fromJson({ codigo: '77', data })]
  }
  const isSeen = () => checkout.sentOrder?.isTold
  registerPage('OrdersPage', () => null)
  const paymentMessages = new PaymentMessages('77', channel)
  void replaceAll('FinishOrderPage', { orderId: '77', order: orderBy('PX'), paymentMessages })
  render(<PageStack />)
  await act(() => sendStatus('ATIVO'))
  expect(isSeen()).toBe(false)
  await act(cover)
  await act(() => sendStatus(status))
  expect(isSeen()).toBe(isSeenAtOnce)
  await act(uncover)
  expect(isSeen()).toBe(true)
})
