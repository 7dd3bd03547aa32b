import { scope } from '#/appConfig/scope'
import { createPix, getPix } from '#/checkout/repository/charges'
import type { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { read } from '#/core/models/read'
import { OurSnackbar } from '#/core/OurSnackbar'
import { launchUrl } from '#/platform/launchUrl'
import { push, replace, stack } from '#/routes/stack'
import { openDocument } from '#/user/controllers/openDocument'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { getTrackingSteps } from '#/user/models/orders/trackingSteps'
import { getMyOrdersDetail, getNF } from '#/user/repository/orders'
import { findMarketplaceBillet, openBilletAddress, openBilletPdf } from './billet'

// All requests use the order's own customer code. An order for a company has the company's code, not that of its buyer.

/** For the pages' `customer` parameter, which closes them if somebody else signs in. */
const getCustomerId = () => scope.userController.user?.idClient ?? 0

const showError = (text: string) => OurSnackbar.snackBarOf(true, text)

/** Opens the invoice of a delivery. If another shop sells the products, the invoice opens in the browser. */
export async function openInvoice({ id, idClient }: OrderDetailModel, delivery: OrderDelivery) {
  if (isOtherSeller(delivery.marketplace)) {
    const link = delivery.shipment?.invoiceLink
    return link ? launchUrl(link) : showError('Nota fiscal não encontrada.')
  }
  const invoice = getNF(idClient, String(id), delivery.id)
  const isOpen = await openDocument(invoice, `nota-fiscal-${id}-${delivery.id}.pdf`, 'application/pdf')
  if (!isOpen) showError('Falha ao buscar nota fiscal, tente novamente!')
}

/** Opens a page with the PIX code of the order. Creates a code if the order has none. */
export async function openPixCode({ id, idClient, payments }: OrderDetailModel) {
  const page = stack.top?.id
  const order = String(id)
  let charge = await getPix(order)
  if (!charge) {
    // The order may be paid by now. A new code would make the customer pay twice.
    const { value: currentOrder } = await getMyOrdersDetail(idClient, order)
    if (stack.top?.id !== page) return
    if (currentOrder && !isPixPending(currentOrder)) {
      void replace('OrdersPage', { orderCode: order })
      return OurSnackbar.snackBarOf(false, 'Este pedido não aguarda mais pagamento.')
    }
    // null: the order has no code. undefined: that is unclear, and a second code must not be created.
    if (currentOrder && charge === null) charge = await createPix(idClient, order)
  }
  if (!charge) return showError('Falha ao buscar chave pix, tente novamente!')
  const { text } = read(charge)
  if (stack.top?.id !== page) return
  void push('PixPage', {
    customer: getCustomerId(),
    code: text('qrCode'),
    expiry: text('dataValidade'),
    amount: payments[0]?.installmentValue ?? '',
  })
}

const isPixPending = ({ deliveries, payments: [payment] }: OrderDetailModel) =>
  deliveries.some(delivery =>
    getTrackingSteps(delivery, payment).steps.some(({ state, actions }) => state === 'current' && actions.includes('pix')),
  )

/** Opens the billet of an order. If another shop sells some of the products, the billet comes from there. */
export async function openBillet({ id, idClient, deliveries }: OrderDetailModel) {
  const order = String(id)
  const isOfMarketplace = deliveries.some(
    ({ isMarketplace, marketplace }) => isMarketplace && marketplace?.idSeller && isOtherSeller(marketplace),
  )
  const failureText = 'Erro ao recuperar boleto.'
  if (!isOfMarketplace) {
    if (!(await openBilletPdf(idClient, order))) showError(failureText)
    return
  }
  const billet = await findMarketplaceBillet(idClient, order)
  if (billet === null) return showError('Boleto não encontrado.')
  const isOpen = !!billet && openBilletAddress(billet.urlBillet)
  if (!isOpen) showError(failureText)
}

/** Opens the QR code that the customer shows at the store to pick up the order. */
export function openPickupCode({ pickupLink, address }: OrderDetailModel, delivery: OrderDelivery) {
  if (!pickupLink) return showError('Falha ao gerar qrCode, tente novamente!')
  const { storeName: name, weekdayHours, saturdayHours } = delivery
  // The order's address may be that of another delivery, so that of this delivery comes first.
  const store = { name, weekdayHours, saturdayHours, address: delivery.address.street ? delivery.address : address }
  void push('QrcodeOrderPage', { customer: getCustomerId(), qrCodeContent: pickupLink, store })
}

const isOtherSeller = (seller: MarketplaceModel | undefined) => !!seller && seller.companyName !== 'Torvale'
