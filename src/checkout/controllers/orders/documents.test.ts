/*
 * Opens billets, invoices and PIX codes of sandbox orders, and checks what reaches the customer: a
 * file, an address for the browser, a page or a notice. `find` picks a suitable order by its
 * properties, and `detailOf` loads it from the service as the app would. The functions that open
 * files and links are mocked, so the tests read their calls instead.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { downloadOrViewFile } from '#/platform/files'
import { launchUrl } from '#/platform/launchUrl'
import { stack } from '#/routes/stack'
import { getMyOrdersDetail } from '#/user/repository/orders'
import { addOrder, type Order, orders, setPaymentState } from '#sandbox/checkout/orders'
import { sandbox } from '#sandbox/index'
import { openBillet, openInvoice, openPixCode } from './documents'

vi.mock('#/platform/files')
// Replaces only `launchUrl`. The rest of the module must stay real, because `billet.ts` cleans
// addresses with `addMissingProtocol`.
vi.mock('#/platform/launchUrl', async importOriginal => ({ ...(await importOriginal<object>()), launchUrl: vi.fn() }))

beforeEach(() => {
  scope.userController = { user: { idClient: 1001 } } as never
  // The mocks live as long as the file, so without this a test would also see the calls of earlier
  // ones.
  vi.clearAllMocks()
  snackbarMessage.value = undefined
})

const detailOf = async ({ id, customer }: Order) => (await getMyOrdersDetail(customer, String(id))).value!
const find = (matches: (order: Order) => unknown) => orders.find(matches)!

test('the documents of a company’s order are requested with the company’s code', async () => {
  // The signed-in customer is 1001, but the orders belong to 2001 and 2002. Requests with the
  // customer's own code wouldn't find them.
  await openBillet(await detailOf(find(({ customer, payment }) => customer === 2001 && payment.type === 'B')))
  const sent = await detailOf(find(({ customer }) => customer === 2002))
  await openInvoice(sent, sent.deliveries[0]!)
  // The part before the first hyphen tells the kind of document, as in "boleto-12.pdf".
  expect(vi.mocked(downloadOrViewFile).mock.calls.map(([{ name }]) => name.split('-')[0])).toEqual(['boleto', 'nota'])
  expect(snackbarMessage.value).toBeUndefined()
})

test('an invoice doesn’t open if its customer has signed out before it is loaded', async () => {
  const order = await detailOf(find(({ customer, state }) => customer === 1001 && state === 'paid'))
  scope.userController = { code: 1001 } as never
  const release = sandbox.hold('/notafiscal')
  const isDone = openInvoice(order, order.deliveries[0]!)
  // The code changes while the invoice is held, which is how a sign-out looks to `openInvoice`.
  scope.userController = { code: undefined } as never
  await release()
  await isDone
  expect(downloadOrViewFile).not.toHaveBeenCalled()
  expect(snackbarMessage.value).toBeUndefined()
})

test('if another shop sells the products, the billet and the invoice come from there', async () => {
  const foreign = find(({ lines }) => lines.length > 1 && lines.some(({ product }) => product.seller))
  // Copies the order with a billet as its payment and as still unpaid, since the original is used
  // for the invoice.
  const billet = addOrder({ ...foreign, payment: { ...foreign.payment, type: 'B', cards: [] }, state: 'waiting' })
  await openBillet(await detailOf(billet))
  const sent = await detailOf(foreign)
  await openInvoice(sent, sent.deliveries[0]!)
  // The path starts with a slash, so the first part is empty: "/boletos/12" gives "boletos" at
  // index 1.
  const addresses = vi.mocked(launchUrl).mock.calls.map(([address]) => new URL(address).pathname.split('/')[1])
  expect(addresses).toEqual(['boletos', 'notas'])

  sandbox.answer('https://billet.sandbox', 500)
  await openBillet(await detailOf(billet))
  expect(snackbarMessage.value?.text).toBe('Erro ao recuperar boleto.')
})

const isToBePaid = ({ state, payment }: Order) => state === 'waiting' && payment.type === 'PX'

test('a PIX code is created once, and then shown again', async () => {
  const order = await detailOf(find(isToBePaid))
  sandbox.drop('pix.sandbox')
  await openPixCode(order)
  expect(snackbarMessage.value?.text).toBe('Falha ao buscar chave pix, tente novamente!')
  sandbox.heal()
  await openPixCode(order)
  const { params } = stack.top!
  // The second call must lead to the same parameters, and so to the same code.
  await openPixCode(order)
  // Two pages for three calls: the failed one has opened none.
  expect(stack.entries.map(({ name }) => name)).toEqual(['PixPage', 'PixPage'])
  expect(stack.top).toMatchObject({ params })
  expect(params).toMatchObject({ code: expect.stringContaining('BR.GOV.BCB.PIX'), amount: order.payments[0]!.installmentValue })

  // no second code while it is unclear whether the order has one
  const requests = vi.spyOn(globalThis, 'fetch')
  // These failures don't tell whether a code exists. Only a clear answer that there is none may
  // lead to a new one.
  for (const status of [503, 429]) {
    sandbox.answer('pix.sandbox/pedido', status)
    await openPixCode(order)
  }
  // `String` joins the arguments of a call with commas, so the address is part of the text.
  expect(requests.mock.calls.map(String).filter(address => address.includes('/registro'))).toEqual([])
})

test('for a PIX charge without a code, a notice asks the customer to try again', async () => {
  const order = await detailOf(find(isToBePaid))
  // The request succeeds here, so the notice must come from the missing code and not from a
  // failure.
  sandbox.answer('pix.sandbox/pedido', 200, { records: { qrCode: '' } })
  const { entries } = stack
  await openPixCode(order)
  // `toBe` compares the array itself, not its contents.
  expect(stack.entries).toBe(entries)
  expect(snackbarMessage.value?.text).toBe('Falha ao buscar chave pix, tente novamente!')
})

test('no PIX code is created for an order that was paid meanwhile', async () => {
  // Without a code, the app would have to create one if the order were still unpaid.
  const order = addOrder({ ...find(isToBePaid), pix: undefined })
  // Load the details before the payment, so that the page still shows the order as unpaid.
  const shown = await detailOf(order)
  setPaymentState(order, 'paid')
  const requests = vi.spyOn(globalThis, 'fetch')
  await openPixCode(shown)
  expect(requests.mock.calls.filter(([address]) => String(address).includes('/registro'))).toEqual([])
  expect(snackbarMessage.value?.text).toBe('Este pedido não aguarda mais pagamento.')
  // The customer is led to the list with this order expanded, where its new state is loaded.
  expect(stack.top).toMatchObject({ name: 'OrdersPage', params: { orderCode: String(order.id) } })
  requests.mockRestore()
})
