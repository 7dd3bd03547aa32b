/*
 * Tests the list of orders and the pages and documents that its buttons open. `place` puts a
 * single order into the sandbox, and `openOrder` also signs its buyer in and opens the list. The
 * clock stands still at a fixed noon, so that dates and deadlines can be compared as text. Files
 * and external links are mocked, and the tests look at the calls instead. The last tests check
 * whose orders a customer gets to see.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { downloadOrViewFile } from '#/platform/files'
import { launchUrl } from '#/platform/launchUrl'
import { expectTexts, fill, openPageAs, tap } from '#/routes/pageTest'
import { goBack, replaceAll, stack } from '#/routes/stack'
import { findProduct } from '#sandbox/catalogue'
import { addOrder, type Order, orders } from '#sandbox/checkout/orders'

vi.mock('#/platform/files')
// Everything else in the module stays real; just `launchUrl` is replaced, so that no link is
// opened and its calls can be checked.
vi.mock('#/platform/launchUrl', async importOriginal => ({ ...(await importOriginal<object>()), launchUrl: vi.fn() }))
// a canvas draws nothing here, so show the content of the QR code as text
vi.mock('#/user/components/tracking/QrCode', () => ({ QrCode: ({ content }: { content: string }) => content }))

/**
 * Ana, Marcos and Bruno sign in themselves. The last two ids are companies, whose orders Marcos
 * sees.
 */
const [ana, marcos, bruno, valeForte, valeForteUsinagem] = [1001, 1002, 1003, 2001, 2002]
const day = 24 * 60 * 60 * 1000
const now = new Date('2027-05-12T12:00-03:00') // a Wednesday

beforeEach(() => {
  // Just `Date` is faked. Real timers keep running, since waiting for texts or with `vi.waitFor`
  // would otherwise hang. Vitest calls the returned function after each test.
  vi.useFakeTimers({ toFake: ['Date'], now })
  return () => void vi.useRealTimers()
})

/**
 * The prices are the same for whatever product is bought and differ from the catalogue's, so a
 * test can tell what the order says from what the shop asks today.
 */
const buy = (code: number, quantity = 1): Order['lines'][0] => {
  const product = findProduct(code)!
  return { product, quantity, warrantyId: null, priceCode: null, cashPrice: 240, price: 250 }
}
const drill = buy(1001)
/**
 * The warranty costs 98.90 a unit, so two units make the 197.80 that `place` enters for
 * warranties.
 */
const insuredWasher = { ...buy(1010, 2), warrantyId: findProduct(1010)!.warranties[0]!.id }
const soldByOther = buy(1014)

const toHome = { days: 3, from: '2027-05-13', to: '2027-05-14', storeId: null, isExpress: false, lines: [drill] }
const toStore = { ...toHome, storeId: 1 }

type Changes = Partial<Parameters<typeof addOrder>[0]>

const byPix: Order['payment'] = { type: 'PX', total: 690, cards: [] }
const byBillet: Order['payment'] = { ...byPix, type: 'B' }
/**
 * Three instalments of 230 make the total of 690; the three numbers have to be changed together.
 */
const byCard: Order['payment'] = {
  type: 'CC',
  total: 690,
  cards: [{ brand: 'VISA', lastFour: '1111', total: 690, installments: 3, installmentValue: 230, bankReplies: {} }],
}

/** Adds an order that was paid three days ago and makes a step a day. All its amounts differ, so that a swap shows. */
function place({ deliveries = [toHome], ...changes }: Changes = {}) {
  // The array is emptied and refilled in place because the sandbox holds on to this very object. A
  // second call within a test therefore also removes the order of the first.
  const earlierOrders = orders.splice(0)
  onTestFinished(() => void orders.splice(0, orders.length, ...earlierOrders))
  const date = new Date(now.getTime() - 3 * day)
  // The parts make 500 + 197.80 + 19.90 - 30 - 40 = 647.70, and the 42.30 missing from the total
  // of 690 appears as interest when the order is paid by card. `changes` comes last and so
  // overrides the defaults, while `lines` follows from the deliveries and needn't be given.
  return addOrder({
    ...{ customer: ana, date, decidedAt: date, stepInterval: day, state: 'paid', payment: byPix, total: 690, deliveries },
    lines: deliveries.flatMap(({ lines }) => lines),
    zipCode: '01310100',
    amounts: { products: 500, warranties: 197.8, freight: 19.9, discount: 30, voucher: 40 },
    ...changes,
  })
}

/** Places an order, and opens the list of its customer's orders, which contains no other. */
async function openOrder(changes: Changes = {}) {
  const order = place(changes)
  // A company can't sign in, so its orders are opened by Marcos.
  await openPageAs(order.customer === ana ? ana : marcos, 'OrdersPage')
  return order
}

/**
 * The date is now instead of three days ago, as an order that waits for its payment hasn't made
 * any steps yet.
 */
const unpaid: Changes = { state: 'waiting', date: now }
/**
 * The code can be paid until 13:30, an hour and a half after the fixed noon, so the button is
 * still offered.
 */
const toBePaidByPix = { ...unpaid, pix: { code: 'PIX-77', ends: new Date('2027-05-12T13:30-03:00') } }
const inStore = { seller: 'Paulo Reis', unit: 'Loja Paulista', channel: 'Torvale Paulista' }
const byPhone = { seller: 'Rita Moura', unit: 'Televendas', channel: 'Televendas' }
const home = 'ENDEREÇO PARA ENTREGA: Avenida Paulista, 1578 Compl. : Apto 72 Bela Vista CEP 01310-100 - São Paulo/SP'
const help = 'PRECISA DE AJUDA?'
const invoice = 'Ver nota fiscal'
const track = 'Rastrear entrega'
const paymentButtons = ['PAGAR COM PIX', 'IMPRIMIR BOLETO']

// Each case gives the texts that must appear and then those that must not. The second list matters
// as much: a waiting order offers no invoice or tracking, a pickup shows no home address, and just
// the button of the chosen way to pay is there.
test.each<[string, Changes, string[], string[]]>([
  [
    'paid by card, and on its way',
    { payment: byCard },
    [
      'Valor Total: R$ 690,00',
      'SUB-TOTAL R$ 500,00 GARANTIA ESTENDIDA: R$ 197,80 FRETE: R$ 19,90 JUROS: R$ 42,30 DESCONTO: R$ 30,00 VALE: R$ 40,00',
      'VISA 3X de R$ 230,00',
      'Em transporte',
      ...[home, help, invoice, track, 'COMPRAR NOVAMENTE'],
    ],
    ['Ana Souza Lima', 'VER MEU TICKET', ...paymentButtons, 'GERAR QR CODE'],
  ],
  [
    'to be paid by PIX',
    toBePaidByPix,
    ['Aguardando pagamento', 'PAGAR COM PIX', 'Pague até as 13:30 (horário de Brasília)', 'PIX 1X de R$ 690,00', 'Chegará'],
    ['IMPRIMIR BOLETO', 'JUROS', invoice, track],
  ],
  [
    'to be paid by billet',
    { ...unpaid, payment: byBillet },
    ['IMPRIMIR BOLETO', 'BOLETO 1X de R$ 690,00', 'Previsão de entrega em até 3 dias úteis'],
    ['PAGAR COM PIX', 'Pague até', 'Chegará'],
  ],
  [
    'to be paid by billet, then picked up',
    { ...unpaid, payment: byBillet, deliveries: [toStore] },
    ['IMPRIMIR BOLETO', 'Previsão de retirada em até 3 dias úteis'],
    ['Tenha o QRCode', 'GERAR QR CODE', 'Previsão de entrega'],
  ],
  ['that the bank has refused', { state: 'refused', payment: byCard }, ['Pagamento não Aprovado'], [help, 'Chegará', track]],
  [
    'that waits in a store',
    { deliveries: [toStore] },
    [
      'RETIRA (#',
      'Tenha o QRCode em mãos',
      'Você optou por retirar na Torvale Paulista',
      'GERAR QR CODE',
      'ENDEREÇO PARA RETIRADA: Torvale Paulista Avenida Paulista, 900 Bela Vista CEP 01311-000 - São Paulo/SP',
    ],
    ['Apto 72', 'Chegará', track, 'Previsão de retirada'],
  ],
  [
    'in two deliveries, with a ticket',
    {
      hasTicket: true,
      deliveries: [
        { ...toHome, lines: [soldByOther] },
        { ...toHome, lines: [drill, insuredWasher] },
      ],
    },
    ['• 1 produto Vendido e entregue por EPI do Vale', 'ENTREGA 2', '• 3 produtos', 'VER MEU TICKET'],
    [],
  ],
  [
    'from a store, partly sent home',
    { sale: inStore, deliveries: [toStore, toHome] },
    ['Torvale Paulista • 1 produto', home, 'PEDIDO EFETUADO EM NOSSA LOJA: Torvale Paulista Avenida Paulista, 900'],
    ['GERAR QR CODE', 'Você optou'],
  ],
  [
    'by phone, whose payment was agreed on',
    { sale: byPhone, payment: { ...byPix, type: 'MA' } },
    ['PEDIDO EFETUADO EM NOSSO TELEVENDAS', 'O PEDIDO FOI FEITO MANUAL'],
    ['PIX'],
  ],
  [
    'with a voucher for returned products',
    { deliveries: [{ ...toHome, isExchange: true }] },
    ['Vale Troca • 1 produto', 'Vale troca liberado'],
    [track, 'Chegará'],
  ],
  [
    'for a company',
    { customer: valeForteUsinagem, zipCode: '13015904' },
    ['ENDEREÇO PARA ENTREGA: Vale Forte Usinagem Ltda TR.4V4.L30/0001-60 Rua Doutor Quirino, 1002'],
    ['Metalurgica'],
  ],
])('the details of an order %s', async (_, changes, texts, others) => {
  const { id } = await openOrder(changes)
  await expectTexts([`N° Pedido ${id}`, 'FORMA DE PAGAMENTO', ...texts], others)
})

// The 98.90 is the price of one warranty, not of the two that were bought, hence 'cada'.
test('the products of an order, with a warranty that has its own price', async () => {
  await openOrder({ deliveries: [{ ...toHome, lines: [insuredWasher] }] })
  await tap('Produtos')
  await expectTexts(['Quantidade: 2 Valor: R$ 250,00 12 meses - R$ 98,90 cada'])
})

// The texts are functions of the order because its ids are known only after it has been placed. A
// delivery 12 of an order 34, for example, would have the tracking number TV12034BR. The order
// dates from 9 May at noon and makes a step a day, so it is on its way from 11 May at noon.
test.each<[buttons: string[], Changes, (order: Order) => string[]]>([
  [['PAGAR COM PIX'], toBePaidByPix, () => ['PIX-77', 'Pague até as 13:30', 'Total: R$ 690,00']],
  [
    ['RETIRA', 'GERAR QR CODE'],
    { deliveries: [toHome, toStore] },
    ({ id }) => [
      `https://www.torvale.sandbox/retira/${id}`,
      'Torvale Paulista Avenida Paulista, 900 Bela Vista São Paulo/SP CEP: 01311-000',
      'Segunda à Sexta das 08:00 às 18:00 Sábado das 08:00 às 13:00',
    ],
  ],
  [
    [track],
    { customer: valeForte },
    ({ id, deliveries: [delivery] }) => [
      `Pedido Nº ${id} Entrega: ${delivery!.id}`,
      `Número de rastreio TV${delivery!.id}0${id}BR`,
      'Transportadora Correios',
      'Em transporte 11/05/2027 - 12h00',
    ],
  ],
])('"%s" opens a page that nobody sees after the sign-out', async (buttons, changes, getTexts) => {
  const order = await openOrder(changes)
  // The buttons are tapped in turn. With two deliveries, 'RETIRA' first selects the pickup, whose
  // QR code can then be asked for.
  for (const button of buttons) await tap(button)
  await expectTexts(getTexts(order))
  await scope.userController.signOut()
  // The same texts that were just visible must now be gone, although the page was open at the
  // sign-out.
  await expectTexts(['Para visualizar seus pedidos'], getTexts(order))
})

test('the buttons of an order open its documents, its carrier, its ticket, and a cart with its products', async () => {
  // The mock collects the calls of the whole test, so the names are read anew at each check, and
  // the invoice is looked up as the last one.
  const getFileNames = () => vi.mocked(downloadOrViewFile).mock.calls.map(([{ name }]) => name)
  const unpaidOrder = await openOrder({ ...unpaid, payment: byBillet })
  await tap('IMPRIMIR BOLETO')
  await vi.waitFor(() => expect(getFileNames()).toEqual([`boleto-${unpaidOrder.id}.pdf`]))

  const ofCompany = { customer: valeForte, hasTicket: true, deliveries: [{ ...toHome, lines: [insuredWasher] }] }
  // The first order is gone from here on, and Marcos is signed in instead of Ana.
  const { id, deliveries } = await openOrder(ofCompany)
  await tap(invoice)
  await vi.waitFor(() => expect(getFileNames().at(-1)).toBe(`nota-fiscal-${id}-${deliveries[0]!.id}.pdf`))
  await tap(track)
  const trackingNumber = `TV${deliveries[0]!.id}0${id}BR`
  await tap('Copiar')
  await expectTexts(['Número de rastreio copiado.'])
  expect(await navigator.clipboard.readText()).toBe(trackingNumber)
  await tap('Acompanhar pela transportadora')
  expect(launchUrl).toHaveBeenCalledWith(`https://rastreio.sandbox/${trackingNumber}`)
  // The tracking page lies above the list, so it has to be closed before the next button of the
  // order can be tapped.
  await goBack()
  await tap('VER MEU TICKET')
  expect(stack.top).toMatchObject({ name: 'TicketsPage', params: { orderNumber: String(id) } })
  await goBack()
  await tap('COMPRAR NOVAMENTE')
  // The warranty comes along, at 98.90 / 12 = 8.24 a month for each of the two units. The washer
  // costs 989.90 as in the shop, not the 240 or 250 of the old order.
  await expectTexts(['Lavadora de Alta Pressão', '12x R$ 8,24 cada 2 R$ 989,90'])
})

test('a customer gets help with the delivery that they choose', async () => {
  const { id, customer, deliveries } = await openOrder({ customer: valeForte, deliveries: [toHome, toHome] })
  await tap(help)
  // There are two deliveries, so the customer has to pick one first. Choosing the second must hand
  // over the id of `deliveries[1]`, and the ids travel as strings.
  await tap('Entrega 2 com 1 produtos')
  await vi.waitFor(() => expect(stack.top!.name).toBe('NeedHelpPage'))
  expect(stack.top!.params).toMatchObject({
    clientId: String(customer),
    orderId: String(id),
    idDelivery: String(deliveries[1]!.id),
  })
})

test.each<[string, Changes, string[]]>([
  ['payment', { state: 'analysis', payment: byCard }, ['Pagamento em Análise Geralmente']],
  ['order', { isUnderReview: true }, ['Pedido em Análise O pagamento do seu pedido foi aprovado']],
])('"Ver detalhes" explains why the %s is still being checked', async (_, changes, texts) => {
  // The two cases differ in what is held up: the payment itself, or an order that has been paid
  // but is marked as under review.
  await openOrder(changes)
  await tap('Ver detalhes')
  await expectTexts(texts)
})

test('the next customer at this phone doesn’t see the orders, even with a link to one', async () => {
  const { id } = await openOrder()
  await expectTexts([String(id), home])
  // Bruno signs in while Ana's list is still open, so her order must disappear without the page
  // being opened again.
  await scope.userController.signIn(bruno)
  await expectTexts(['Nenhum pedido registrado'], [String(id)])
  void replaceAll('OrdersPage', { orderCode: String(id) })
  await expectTexts(['Nenhum pedido registrado'], [String(id)])
})

test('a buyer for companies sees the orders of all of them, or of the one that they choose', async () => {
  const order = await openOrder({ customer: valeForte })
  // The copy keeps the amounts and deliveries of the first order but belongs to the other company.
  // It is added after the list was opened, so the page is replaced to load both.
  const { id } = addOrder({ ...order, customer: valeForteUsinagem })
  void replaceAll('OrdersPage')
  await expectTexts([String(order.id), String(id)])
  // Once a company is chosen by its name, the order of the other one must leave the list.
  await fill('Empresas', 'VALE FORTE USINAGEM LTDA')
  await expectTexts([String(id)], [String(order.id)])
})
