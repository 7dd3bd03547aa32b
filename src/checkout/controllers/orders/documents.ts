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
import { findMarketplaceBillet, openBilletAddress, openBoleto } from './billet'

// Of an order that belongs to a company everything is asked with that company's code, which the order names.

/** Whoever signs in later doesn't get to see what was opened. */
const getCustomerId = () => scope.userController.user?.idClient ?? 0

const showError = (text: string) => OurSnackbar.snackBarOf(true, text)

/** The invoice of a delivery; that of another shop stands in the browser. */
export async function openInvoice({ id, idClient }: OrderDetailModel, delivery: OrderDelivery) {
  if (isOtherSeller(delivery.marketplace)) {
    const link = delivery.shipment?.invoiceLink
    return link ? launchUrl(link) : showError('Nota fiscal não encontrada.')
  }
  const invoice = getNF(idClient, String(id), delivery.id)
  const isThere = await openDocument(invoice, `nota-fiscal-${id}-${delivery.id}.pdf`, 'application/pdf')
  if (!isThere) showError('Falha ao buscar nota fiscal, tente novamente!')
}

/** Shows the code to pay with: the one that the order has, or a new one. */
export async function payByPix({ id, idClient, payments }: OrderDetailModel) {
  const page = stack.top?.id
  const order = String(id)
  let charge = await getPix(order)
  if (!charge) {
    // it may be paid by now: nobody is asked for their money twice
    const { value: now } = await getMyOrdersDetail(idClient, order)
    if (stack.top?.id !== page) return
    if (now && !isPixPending(now)) {
      void replace('OrdersPage', { orderCode: order })
      return OurSnackbar.snackBarOf(false, 'Este pedido não aguarda mais pagamento.')
    }
    if (now && charge === null) charge = await createPix(idClient, order)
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

/** The billet of the whole order: other shops' goods make it theirs. */
export async function openBillet({ id, idClient, deliveries }: OrderDetailModel) {
  const order = String(id)
  const isOfMarketplace = deliveries.some(
    ({ isMarketplace, marketplace }) => isMarketplace && marketplace?.idSeller && isOtherSeller(marketplace),
  )
  if (!isOfMarketplace) return (await openBoleto(idClient, order)) || showError('Erro ao recuperar boleto.')
  const billet = await findMarketplaceBillet(idClient, order)
  if (billet === null) return showError('Boleto não encontrado.')
  return (!!billet && openBilletAddress(billet.urlBillet)) || showError('Erro ao recuperar boleto.')
}

/** What the customer shows in the store to get the goods. */
export function showPickupCode({ pickupLink, address }: OrderDetailModel, delivery: OrderDelivery) {
  if (!pickupLink) return showError('Falha ao gerar qrCode, tente novamente!')
  const { storeName: name, weekdayHours, saturdayHours } = delivery
  // another delivery of the same order may go elsewhere
  const store = { name, weekdayHours, saturdayHours, address: delivery.address.street ? delivery.address : address }
  void push('QrcodeOrderPage', { customer: getCustomerId(), qrCodeContent: pickupLink, store })
}

const isOtherSeller = (seller: MarketplaceModel | undefined) => !!seller && seller.companyName !== 'Torvale'
