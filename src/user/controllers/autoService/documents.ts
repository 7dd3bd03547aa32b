/*
 * Decides whether a delivery has an invoice and opens it, either as a web link or as a loaded
 * file. File downloads run under the controller's `isLoadingDocument` flag and end with an error
 * message if `openDocument` reports that nothing was loaded.
 */
import { showError } from '#/core/OurSnackbar'
import { launchUrl } from '#/platform/launchUrl'
import { openDocument } from '#/user/controllers/openDocument'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import { getNF, getXML } from '#/user/repository/orders'
import type { AutoServiceController } from './AutoServiceController'

/** Another shop's invoice is a link to a web page. The store's own invoices are files, which `getNF` and `getXML` load. */
const getMarketplaceInvoiceLink = ({ isMarketplace, invoiceLink }: OrderDeliveryModel) => (isMarketplace ? invoiceLink : '')

export const hasInvoice = (delivery: OrderDeliveryModel) =>
  !!getMarketplaceInvoiceLink(delivery) || (delivery.hasInvoice && !!delivery.id)

export function openInvoice(controller: AutoServiceController, delivery: OrderDeliveryModel) {
  const { clientId, orderId } = controller
  const marketplaceLink = getMarketplaceInvoiceLink(delivery)
  // Must come before the download, because a marketplace delivery can also have an id and
  // `hasInvoice`. An empty or absent link falls through to the file.
  if (marketplaceLink) return launchUrl(marketplaceLink)
  return controller.runWithFlag('isLoadingDocument', async () => {
    // Uses the owner's code, not `controller.customer`: a company's order is requested with the
    // company's code.
    const invoiceRequest = getNF(Number(clientId), orderId, delivery.id)
    const isLoaded = await openDocument(invoiceRequest, `nota-fiscal-${orderId}-${delivery.id}.pdf`, 'application/pdf')
    if (!isLoaded) showError('Falha ao buscar nota fiscal, tente novamente!')
  })
}

/**
 * Doesn't check `isMarketplace` itself; `openReceiptPage` sets `hasXml` only for the store's own
 * deliveries.
 */
export const openInvoiceXml = (controller: AutoServiceController, { id }: OrderDeliveryModel) =>
  controller.runWithFlag('isLoadingDocument', async () => {
    const { clientId, orderId } = controller
    const xmlRequest = getXML(Number(clientId), orderId, id)
    const isLoaded = await openDocument(xmlRequest, `nota-fiscal-${orderId}-${id}.xml`, 'application/xml')
    if (!isLoaded) showError('Falha ao baixar xml')
  })
