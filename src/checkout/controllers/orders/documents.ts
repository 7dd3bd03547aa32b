import { scope } from '#/appConfig/scope'
import { createPix, getPix } from '#/checkout/repository/charges'
import type { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { read } from '#/core/models/read'
import { showError, showInfo } from '#/core/OurSnackbar'
import { launchUrl } from '#/platform/launchUrl'
import { push, replace, stack } from '#/routes/stack'
import { openDocument } from '#/user/controllers/openDocument'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { getTrackingSteps } from '#/user/models/orders/trackingSteps'
import { getMyOrdersDetail, getNF } from '#/user/repository/orders'
import { findMarketplaceBillet, openBilletPdf, openBilletUrl } from './billet'

// Requests send the order's `idClient`. If a company has ordered, that is the company's id, not the signed-in customer's.

/** Returns the id of the signed-in customer. If you pass it to a page as `customer`, the page closes when they sign out. */
const getCustomerId = () => scope.userController.user?.idClient ?? 0

export async function openInvoice({ id, idClient }: OrderDetailModel, delivery: OrderDelivery) {
  if (isOtherSeller(delivery.marketplace)) {
    const link = delivery.shipment?.invoiceLink
    if (link) launchUrl(link)
    else showError('Nota fiscal não encontrada.')
    return
  }
  const invoiceRequest = getNF(idClient, String(id), delivery.id)
  const isOpen = await openDocument(invoiceRequest, `nota-fiscal-${id}-${delivery.id}.pdf`, 'application/pdf')
  if (!isOpen) showError('Falha ao buscar nota fiscal, tente novamente!')
}

/** Opens a page with the PIX code of the order. Creates a code if the order has none. */
export async function openPixCode({ id, idClient, payments }: OrderDetailModel) {
  const page = stack.top?.id
  const hasLeftPage = () => stack.top?.id !== page
  const showFailure = () => showError('Falha ao buscar chave pix, tente novamente!')
  const amount = payments[0]?.installmentValue ?? '' // a PIX payment has a single instalment
  const openPixPage = (charge: Record<string, unknown>) => {
    if (hasLeftPage()) return
    const { text } = read(charge)
    const code = text('qrCode')
    if (!code) return showFailure() // don't create another charge: the marketplace adds the code some time after the order
    void push('PixPage', { customer: getCustomerId(), code, expiry: text('dataValidade'), amount })
  }

  const order = String(id)
  const existingCharge = await getPix(order) // null if there is none
  const hasLookupFailed = existingCharge === undefined
  if (existingCharge) return openPixPage(existingCharge)
  // Before creating a PIX code, check whether the order is paid by now. Otherwise the customer could pay twice.
  const { value: currentOrder } = await getMyOrdersDetail(idClient, order)
  if (hasLeftPage()) return
  if (!currentOrder) return showFailure()
  if (!hasPixButton(currentOrder)) return reopenOrderAndShowNotPayable(order)
  // If `getPix` has failed, the order may already have a PIX code. Don't create a second one then.
  if (hasLookupFailed) return showFailure()
  const newCharge = await createPix(idClient, order)
  if (!newCharge) return showFailure()
  openPixPage(newCharge)
}

function reopenOrderAndShowNotPayable(orderCode: string) {
  void replace('OrdersPage', { orderCode }) // the page loads the order again when it opens
  showInfo('Este pedido não aguarda mais pagamento.')
}

/** While the customer can still pay by PIX, the current step of the order's tracking has a button for that. */
function hasPixButton({ deliveries, payments }: OrderDetailModel) {
  const steps = deliveries.flatMap(delivery => getTrackingSteps(delivery, payments[0]))
  const currentSteps = steps.filter(({ state }) => state === 'current')
  return currentSteps.some(({ actions }) => actions.includes('pix'))
}

const billetFailureText = 'Erro ao recuperar boleto.'

/** Opens the billet (payment slip) of an order: as a PDF file or, if another shop sells some of the products, in the browser. */
export function openBillet({ id, idClient, deliveries }: OrderDetailModel) {
  const open = deliveries.some(isSoldByOtherShop) ? openMarketplaceBillet : openOwnBillet
  return open(idClient, String(id))
}

async function openOwnBillet(customer: number, order: string) {
  const isOpen = await openBilletPdf(customer, order)
  if (!isOpen) showError(billetFailureText)
}

async function openMarketplaceBillet(customer: number, order: string) {
  const { isAnswered, billet } = await findMarketplaceBillet(customer, order)
  if (!isAnswered) return showError(billetFailureText)
  if (!billet) return showError('Boleto não encontrado.')
  const isOpen = openBilletUrl(billet.urlBillet)
  if (!isOpen) showError(billetFailureText)
}

/** Opens the QR code that the customer shows at the store to pick up the order. */
export function openPickupCode({ pickupLink, address }: OrderDetailModel, delivery: OrderDelivery) {
  if (!pickupLink) return showError('Falha ao gerar qrCode, tente novamente!')
  const { storeName: name, weekdayHours, saturdayHours } = delivery
  // Prefer the delivery's own address, because the order's address may belong to another delivery.
  const storeAddress = delivery.address.street ? delivery.address : address
  const store = { name, weekdayHours, saturdayHours, address: storeAddress }
  void push('QrcodeOrderPage', { customer: getCustomerId(), qrCodeContent: pickupLink, store })
}

const isSoldByOtherShop = ({ isMarketplace, marketplace }: OrderDelivery) =>
  isMarketplace && !!marketplace?.idSeller && isOtherSeller(marketplace)

const isOtherSeller = (seller: MarketplaceModel | undefined) => !!seller && seller.companyName !== 'Torvale'
