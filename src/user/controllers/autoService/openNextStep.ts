import { showError } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import { validateTicket } from '#/user/controllers/serviceTicket/validateTicket'
import type { ServiceAction } from '#/user/models/autoService/ServiceAction'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { getProductsList as fetchDeliveries } from '#/user/repository/orders'
import type { AutoServiceController } from './AutoServiceController'

const refundAction = 'exibir opcoes vale compras/estorno de pagamento'
const exchangeAction = 'substituir por novo produto'
const optionalDescriptionAction = 'descrever ticket opcional'
const optionalUploadAction = 'anexar imagem/video opcional'
const invoiceAction = 'download nf'
const invoiceXmlAction = 'download xml'

/** Opens the first step of the chosen option or, if it has none, a page with its sub-options. */
export function openFirstStepOrSubOptions(controller: AutoServiceController, request: ServiceRequest) {
  if (request.followUps.length) return openNextStep(controller, request)
  void push(getPageForSubOptions(), { controller, request })
}

/** The app has three identical pages for sub-options. Each level opens the next of them, and after the third the first again. */
function getPageForSubOptions() {
  const page = stack.top?.name
  if (page === 'SelfServiceSortPage') return 'SelfServiceRatingChildPage'
  if (page === 'SelfServiceRatingChildPage') return 'PackagingConditionPage'
  return 'SelfServiceSortPage'
}

export async function openNextStep(controller: AutoServiceController, request: ServiceRequest) {
  const [action, ...otherActions] = request.followUps
  // the customer has done all that this request needs: create the ticket
  if (!action) return validateTicket(controller, request)
  if (otherActions.length) return openPageForSeveralActions(controller, request)
  // `InformativePage` sets `isInformativeScreen` when the customer continues from there
  const isInformationUnread = !!request.node.information && !request.isInformativeScreen
  if (isInformationUnread) return openInformativePage(controller, request)
  return openActionStep(controller, request, action)
}

function openInformativePage(controller: AutoServiceController, request: ServiceRequest) {
  const { canContinueAfterInformation, actions } = request.node
  // without `followUps`, the page has no button to continue
  const followUps = canContinueAfterInformation ? actions : []
  void push('InformativePage', { controller, request: { ...request, followUps } })
}

function openActionStep(controller: AutoServiceController, request: ServiceRequest, action: ServiceAction) {
  const step = { controller, request: { ...request, followUps: action.followUps } }
  const noFields = { withDescription: false, descriptionRequired: false, withUpload: false, uploadRequired: false }
  switch (action.description) {
    case 'selecionar entrega':
      return openDeliveryStep(controller, step.request)
    case 'selecionar produtos':
      return void push('ProductsReturnPage', step)
    case 'selecionar produtos assistencia':
      return void push('TechnicalAssistanceProductPage', step)
    case 'descrever ticket obrigatorio':
      return void push('DescriptionAndUploadPage', { ...step, ...noFields, withDescription: true, descriptionRequired: true })
    case optionalDescriptionAction:
      return void push('DescriptionAndUploadPage', { ...step, ...noFields, withDescription: true })
    case 'enviar comprovante obrigatorio':
      return void push('DescriptionAndUploadPage', { ...step, ...noFields, withUpload: true, uploadRequired: true })
    case 'confirmar telefone':
      return void push('FormInformationsPage', { ...step, isAddressForm: false })
    case 'confirmar endereco':
      return void push('FormInformationsPage', { ...step, isAddressForm: true })
    case refundAction:
      return void push('PaymentChargebackPage', step)
    case invoiceAction:
      return loadDeliveryAndOpenReceipt(controller, request)
    case 'enviar link da transportadora':
      return void push('TrackingDeliveryPage', step)
    default:
      showOptionUnavailable()
  }
}

/** Opens the page on which the customer does several actions at once, for example describes the problem and adds photos. */
function openPageForSeveralActions(controller: AutoServiceController, request: ServiceRequest) {
  const { subject, type } = request.node
  if (subject === 'Nota Fiscal') return loadDeliveryAndOpenReceipt(controller, request)
  if (type === 'Troca/Devolução') return openReturnPage(controller, request)
  showOptionUnavailable()
}

function openReturnPage(controller: AutoServiceController, request: ServiceRequest) {
  if (hasAction(request, refundAction, exchangeAction)) return openRefundOrExchangeChoice(controller, request)
  if (hasAction(request, optionalDescriptionAction, optionalUploadAction)) {
    return openOptionalDescriptionAndUpload(controller, request)
  }
  showOptionUnavailable()
}

const hasAction = ({ followUps }: ServiceRequest, ...names: string[]) =>
  followUps.some(({ description }) => names.includes(description))

function openRefundOrExchangeChoice(controller: AutoServiceController, request: ServiceRequest) {
  // Returns the steps after a choice. For example, a customer who chooses a new product must then confirm their address.
  const getActionsAfter = (choice: string) =>
    request.followUps.filter(({ description }) => description === choice).flatMap(action => action.followUps)
  const refundFollowUps = getActionsAfter(refundAction)
  const exchangeFollowUps = getActionsAfter(exchangeAction)
  // the page continues with `request.followUps` after a refund, and with `exchangeFollowUps` after an exchange
  void push('PaymentChargebackPage', { controller, request: { ...request, followUps: refundFollowUps }, exchangeFollowUps })
}

function openOptionalDescriptionAndUpload(controller: AutoServiceController, request: ServiceRequest) {
  // The customer does all these actions on one page. Only the first action tells which steps come after the page.
  const [firstAction] = request.followUps
  void push('DescriptionAndUploadPage', {
    controller,
    request: { ...request, followUps: firstAction?.followUps ?? [] },
    withDescription: true,
    descriptionRequired: false,
    withUpload: true,
    uploadRequired: false,
  })
}

async function openDeliveryStep(controller: AutoServiceController, request: ServiceRequest) {
  const deliveries = await fetchDeliveriesOrShowError(controller)
  if (!deliveries) return
  const onlyDelivery = deliveries.length === 1 ? deliveries[0] : undefined
  // the customer chooses one of several deliveries, or reads that there is none
  if (!onlyDelivery) return void push('SelectDeliveryPage', { controller, request, deliveries })
  // in a request, `delivery` is only the id, and `dataNF` the delivery itself
  const requestWithDelivery = { ...request, delivery: onlyDelivery.id, dataNF: onlyDelivery }
  void push('ProductsDeliveryPage', { controller, request: requestWithDelivery, products: onlyDelivery.items })
}

async function loadDeliveryAndOpenReceipt(controller: AutoServiceController, request: ServiceRequest) {
  // `delivery` is only the id of the delivery. In spite of its name, `dataNF` is the whole delivery, not just its invoice.
  const { delivery: deliveryId, dataNF: loadedDelivery } = request
  if (loadedDelivery || !deliveryId) return openReceiptPage(controller, request)
  const deliveries = await fetchDeliveriesOrShowError(controller)
  if (!deliveries) return
  openReceiptPage(controller, { ...request, dataNF: deliveries.find(({ id }) => id === deliveryId) })
}

function openReceiptPage(controller: AutoServiceController, request: ServiceRequest) {
  // only the store's own invoices have an XML file: another shop's invoice is just a link
  const isSoldByStore = request.dataNF?.isMarketplace === false
  // `ReceiptPage` has its own buttons for the downloads, so leave these actions out
  const otherActions = request.followUps.filter(({ description }) => ![invoiceAction, invoiceXmlAction].includes(description))
  void push('ReceiptPage', {
    controller,
    request: { ...request, followUps: otherActions },
    hasInvoice: hasAction(request, invoiceAction),
    hasXml: hasAction(request, invoiceXmlAction) && isSoldByStore,
  })
}

/** Returns undefined if the request fails, and then shows an error. Also returns undefined if the customer has left the page. */
async function fetchDeliveriesOrShowError({ orderId }: AutoServiceController) {
  const page = stack.top?.id
  const { value: deliveries } = await fetchDeliveries(orderId)
  const hasLeftPage = stack.top?.id !== page
  if (hasLeftPage) return
  if (!deliveries) showError('Não foi possível carregar as entregas')
  return deliveries
}

/** For actions that this version of the app doesn't know, because the service has added them later. */
const showOptionUnavailable = () => showError('Esta opção não está disponível no momento.')
