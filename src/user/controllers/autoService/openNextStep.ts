import { showError } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import { validateTicket } from '#/user/controllers/serviceTicket/validateTicket'
import type { ServiceAction } from '#/user/models/autoService/ServiceAction'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { getProductsList as fetchDeliveries } from '#/user/repository/orders'
import type { AutoServiceController } from './AutoServiceController'

const refundAction = 'exibir opcoes vale compras/estorno de pagamento'
const newProductAction = 'substituir por novo produto'
const optionalActions = ['descrever ticket opcional', 'anexar imagem/video opcional']

/** Opens the first step of the chosen option or, if it has none, a page with its sub-options. */
export function openNextStepOrOptions(controller: AutoServiceController, request: ServiceRequest) {
  if (request.followUps.length) return openNextStep(controller, request)
  // Sub-options may have sub-options, to any depth. Three pages with the same layout take turns to show them: after the third one
  // comes the first again.
  const page = stack.top?.name
  if (page === 'SelfServiceSortPage') void push('SelfServiceRatingChildPage', { controller, request })
  else if (page === 'SelfServiceRatingChildPage') void push('PackagingConditionPage', { controller, request })
  else void push('SelfServiceSortPage', { controller, request })
}

export async function openNextStep(controller: AutoServiceController, request: ServiceRequest) {
  // `InformativePage` sets `isInformativeScreen` when the customer continues from there
  const { node, followUps, isInformativeScreen: hasReadInformation } = request
  const [action, ...otherActions] = followUps
  // no action is left: the request becomes a ticket
  if (!action) return validateTicket(controller, request)
  if (otherActions.length) return openPageForCombinedActions(controller, request)
  if (node.information && !hasReadInformation) return openInformativePage(controller, request)
  return openActionStep(controller, request, action)
}

function openInformativePage(controller: AutoServiceController, request: ServiceRequest) {
  const { specialInstructions, actions } = request.node
  const canContinue = specialInstructions[0] === 'painel de inconsistencia'
  // without `followUps`, the page has no button to continue
  void push('InformativePage', { controller, request: { ...request, followUps: canContinue ? actions : [] } })
}

function openActionStep(controller: AutoServiceController, request: ServiceRequest, action: ServiceAction) {
  const step = { controller, request: { ...request, followUps: action.followUps } }
  const noFields = { withDescription: false, descriptionRequired: false, withUpload: false, uploadRequired: false }
  switch (action.description) {
    case 'selecionar entrega':
      return openDeliveryStep(controller, step.request)
    case 'selecionar produtos':
      void push('ProductsReturnPage', step)
      break
    case 'selecionar produtos assistencia':
      void push('TechnicalAssistanceProductPage', step)
      break
    case 'descrever ticket obrigatorio':
      void push('DescriptionAndUploadPage', { ...step, ...noFields, withDescription: true, descriptionRequired: true })
      break
    case 'descrever ticket opcional':
      void push('DescriptionAndUploadPage', { ...step, ...noFields, withDescription: true })
      break
    case 'enviar comprovante obrigatorio':
      void push('DescriptionAndUploadPage', { ...step, ...noFields, withUpload: true, uploadRequired: true })
      break
    case 'confirmar telefone':
      void push('FormInformationsPage', { ...step, isAddressForm: false })
      break
    case 'confirmar endereco':
      void push('FormInformationsPage', { ...step, isAddressForm: true })
      break
    case refundAction:
      void push('PaymentChargebackPage', step)
      break
    case 'download nf':
      return openInvoiceStep(controller, request)
    case 'enviar link da transportadora':
      void push('TrackingDeliveryPage', step)
      break
    default:
      showOptionUnavailable()
  }
}

/** Opens the page on which the customer does several actions at once, for example describes the problem and adds photos. */
function openPageForCombinedActions(controller: AutoServiceController, request: ServiceRequest) {
  const { node, followUps } = request
  if (node.subject === 'Nota Fiscal') return openInvoiceStep(controller, request)
  const isReturn = node.type === 'Troca/Devolução'
  const hasAnyAction = (...names: string[]) => followUps.some(({ description }) => names.includes(description))
  if (isReturn && hasAnyAction(refundAction, newProductAction)) openRefundOrExchangeChoice(controller, request)
  else if (isReturn && hasAnyAction(...optionalActions)) openOptionalDescriptionAndUpload(controller, request)
  else showOptionUnavailable()
}

function openRefundOrExchangeChoice(controller: AutoServiceController, request: ServiceRequest) {
  // for example, the customer must confirm their address after they have chosen a new product
  const getActionsAfter = (name: string) =>
    request.followUps.filter(({ description }) => description === name).flatMap(action => action.followUps)
  const refundFollowUps = getActionsAfter(refundAction)
  const exchangeFollowUps = getActionsAfter(newProductAction)
  // if the customer chooses a refund, the page continues with `request.followUps`, otherwise with `exchangeFollowUps`
  void push('PaymentChargebackPage', { controller, request: { ...request, followUps: refundFollowUps }, exchangeFollowUps })
}

function openOptionalDescriptionAndUpload(controller: AutoServiceController, request: ServiceRequest) {
  // the page has fields for all actions of this step, so continue with what follows the first of them
  const [firstAction] = request.followUps
  void push('DescriptionAndUploadPage', {
    controller,
    request: { ...request, followUps: firstAction!.followUps },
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
  if (!onlyDelivery) {
    // the customer chooses one of several deliveries, or reads that there is none
    void push('SelectDeliveryPage', { controller, request, deliveries })
    return
  }
  // in a request, `delivery` is only the id, and `dataNF` the delivery itself
  const requestWithDelivery = { ...request, delivery: onlyDelivery.id, dataNF: onlyDelivery }
  void push('ProductsDeliveryPage', { controller, request: requestWithDelivery, products: onlyDelivery.items })
}

async function openInvoiceStep(controller: AutoServiceController, request: ServiceRequest) {
  // `request.delivery` is only the id. `dataNF` is the delivery itself, if it has loaded already.
  const { followUps, delivery: deliveryId } = request
  let delivery = request.dataNF
  if (!delivery && deliveryId) {
    const deliveries = await fetchDeliveriesOrShowError(controller)
    if (!deliveries) return
    delivery = deliveries.find(({ id }) => id === deliveryId)
  }
  const hasAction = (name: string) => followUps.some(({ description }) => description === name)
  // only the store's own invoices have an XML file: another shop's invoice is just a link
  const isSoldByStore = !!delivery && !delivery.isMarketplace
  // the page itself has buttons for the downloads
  const otherActions = followUps.filter(({ description }) => !['download nf', 'download xml'].includes(description))
  void push('ReceiptPage', {
    controller,
    request: { ...request, dataNF: delivery, followUps: otherActions },
    hasInvoice: hasAction('download nf'),
    hasXml: hasAction('download xml') && isSoldByStore,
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
