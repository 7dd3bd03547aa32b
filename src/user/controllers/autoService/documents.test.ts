/*
 * Opens invoices and their XML files through the sandbox, while the platform functions that would
 * show a file or a link are mocked. The recorded calls tell what would have opened, and
 * `snackbarMessage` tells what the customer reads after a failure.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { downloadOrViewFile } from '#/platform/files'
import { launchUrl } from '#/platform/launchUrl'
import { UserController } from '#/user/controllers/UserController'
import { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import { orders } from '#sandbox/checkout/orders'
import { sandbox } from '#sandbox/index'
import { AutoServiceController } from './AutoServiceController'
import { hasInvoice, openInvoice, openInvoiceXml } from './documents'

vi.mock('#/platform/files')
vi.mock('#/platform/launchUrl')

// an order of a company, because its documents must be requested with the company's code
const { id, deliveries } = orders.find(({ customer, state }) => customer === 2002 && state === 'paid')!
/**
 * The signed-in customer 1002 differs from the owner 2002, so requesting with `customer` instead
 * of `clientId` would use the wrong code.
 */
const help = new AutoServiceController({ customer: 1002, clientId: '2002', orderId: String(id), orderDate: '' })
const delivery = OrderDeliveryModel.fromJson({ idEntrega: deliveries[0]!.id, nfDisponivel: true })

beforeEach(() => {
  scope.userController = new UserController()
  // Clears the recorded calls, since the tests count them exactly.
  vi.clearAllMocks()
  snackbarMessage.value = undefined
})

test('the invoice and the XML of a delivery open; if one fails, the customer is told', async () => {
  await openInvoice(help, delivery)
  await openInvoiceXml(help, delivery)
  expect(vi.mocked(downloadOrViewFile).mock.calls.map(([{ type }]) => type)).toEqual(['application/pdf', 'application/xml'])
  sandbox.answer('/notafiscal', 404)
  await openInvoice(help, delivery)
  expect(snackbarMessage.value?.text).toBe('Falha ao buscar nota fiscal, tente novamente!')
  await openInvoiceXml(help, delivery)
  expect(snackbarMessage.value?.text).toBe('Falha ao baixar xml')
  // Still the two calls from before the 404: a failed request must not reach the platform.
  expect(downloadOrViewFile).toHaveBeenCalledTimes(2)
})

// The store's own invoice needs both the availability mark and an id to request it with. Another
// shop's delivery needs only a link, so it passes without an id.
test.each([
  [{ idEntrega: 5, nfDisponivel: true }, true],
  [{ nfDisponivel: true }, false],
  [{ idEntrega: 5 }, false],
  [{ entregaMktplace: true, linkNfe: 'https://loja.sandbox/nf' }, true],
  [{ idEntrega: 5, entregaMktplace: true }, false],
])('delivery %j has an invoice: %s', (json, expected) => expect(hasInvoice(OrderDeliveryModel.fromJson(json))).toBe(expected))

test('the invoice of another shop opens by its link', async () => {
  const link = 'https://loja.sandbox/nf'
  // This delivery also has an id and an available invoice, which shows that the link takes
  // precedence over the file.
  await openInvoice(help, OrderDeliveryModel.fromJson({ idEntrega: 5, nfDisponivel: true, entregaMktplace: true, linkNfe: link }))
  expect(launchUrl).toHaveBeenCalledExactlyOnceWith(link)
})
