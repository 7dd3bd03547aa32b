import { OurSnackbar } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import { validateTicket } from '#/user/controllers/serviceTicket/validateTicket'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { getProductsList } from '#/user/repository/orders'
import type { AutoServiceController } from './AutoServiceController'

const refundAction = 'exibir opcoes vale compras/estorno de pagamento'
const newProductAction = 'substituir por novo produto'
const optionalActions = ['descrever ticket opcional', 'anexar imagem/video opcional']

/** Opens what follows an option: its first action or, if it has none, a page with the options below it. */
export function openNextStepOrOptions(controller: AutoServiceController, request: ServiceRequest) {
  if (request.followUps.length) return openNextStep(controller, request)
  // three pages take turns, one for each level of options
  const page = stack.top?.name
  if (page === 'SelfServiceSortPage') void push('SelfServiceRatingChildPage', { controller, request })
  else if (page === 'SelfServiceRatingChildPage') void push('PackagingConditionPage', { controller, request })
  else void push('SelfServiceSortPage', { controller, request })
}

/** Opens the page for the next action. If no action is left, the request becomes a ticket. */
export async function openNextStep(controller: AutoServiceController, request: ServiceRequest) {
  const { node, followUps, isInformativeScreen } = request
  const [action, ...otherActions] = followUps
  if (!action) return validateTicket(controller, request)
  if (otherActions.length) return openCombinedStep(controller, request)
  const mustReadFirst = node.information && !isInformativeScreen
  if (mustReadFirst) {
    // only with this mark do the actions follow the information; otherwise the page has no button to go on
    const hasActions = node.specialInstructions[0] === 'painel de inconsistencia'
    return void push('InformativePage', { controller, request: { ...request, followUps: hasActions ? node.actions : [] } })
  }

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
    case 'descrever ticket opcional':
      return void push('DescriptionAndUploadPage', { ...step, ...noFields, withDescription: true })
    case 'enviar comprovante obrigatorio':
      return void push('DescriptionAndUploadPage', { ...step, ...noFields, withUpload: true, uploadRequired: true })
    case 'confirmar telefone':
      return void push('FormInformationsPage', { ...step, isAddressForm: false })
    case 'confirmar endereco':
      return void push('FormInformationsPage', { ...step, isAddressForm: true })
    case refundAction:
      return void push('PaymentChargebackPage', step)
    case 'download nf':
      return openInvoiceStep(controller, request)
    case 'enviar link da transportadora':
      return void push('TrackingDeliveryPage', step)
    default:
      return showOptionUnavailable()
  }
}

/** Opens one page for several actions together. */
function openCombinedStep(controller: AutoServiceController, request: ServiceRequest) {
  const { node, followUps } = request
  if (node.subject === 'Nota Fiscal') return openInvoiceStep(controller, request)
  if (node.type !== 'Troca/Devolução') return showOptionUnavailable()

  const hasAction = (...names: string[]) => followUps.some(({ description }) => names.includes(description))
  const getActionsAfter = (name: string) =>
    followUps.filter(({ description }) => description === name).flatMap(action => action.followUps)
  if (hasAction(refundAction, newProductAction)) {
    const step = { controller, request: { ...request, followUps: getActionsAfter(refundAction) } }
    return void push('PaymentChargebackPage', { ...step, exchangeFollowUps: getActionsAfter(newProductAction) })
  }
  if (!hasAction(...optionalActions)) return showOptionUnavailable()
  return void push('DescriptionAndUploadPage', {
    controller,
    request: { ...request, followUps: followUps[0]!.followUps },
    withDescription: true,
    descriptionRequired: false,
    withUpload: true,
    uploadRequired: false,
  })
}

async function openDeliveryStep(controller: AutoServiceController, request: ServiceRequest) {
  const deliveries = await fetchDeliveriesOrShowError(controller)
  if (!deliveries) return
  const [delivery] = deliveries
  if (!delivery || deliveries.length > 1) return void push('SelectDeliveryPage', { controller, request, deliveries })
  const requestWithDelivery = { ...request, delivery: delivery.id, dataNF: delivery }
  void push('ProductsDeliveryPage', { controller, request: requestWithDelivery, products: delivery.items })
}

async function openInvoiceStep(controller: AutoServiceController, request: ServiceRequest) {
  const { followUps, delivery } = request
  let { dataNF } = request
  if (!dataNF && delivery) {
    const deliveries = await fetchDeliveriesOrShowError(controller)
    if (!deliveries) return
    dataNF = deliveries.find(({ id }) => id === delivery)
  }
  const hasAction = (name: string) => followUps.some(({ description }) => description === name)
  const otherActions = followUps.filter(({ description }) => !['download nf', 'download xml'].includes(description))
  void push('ReceiptPage', {
    controller,
    request: { ...request, dataNF, followUps: otherActions },
    hasInvoice: hasAction('download nf'),
    hasXml: hasAction('download xml') && !!dataNF && !dataNF.isMarketplace,
  })
}

/** Returns undefined if the customer has left the page meanwhile, or if the request fails: then a notice says so. */
async function fetchDeliveriesOrShowError({ orderId }: AutoServiceController) {
  const page = stack.top?.id
  const { value: deliveries } = await getProductsList(orderId)
  if (stack.top?.id !== page) return
  if (!deliveries) OurSnackbar.snackBarOf(true, 'Não foi possível carregar as entregas')
  return deliveries
}

/** For actions that this version of the app doesn't know, because the service has added them later. */
const showOptionUnavailable = () => OurSnackbar.snackBarOf(true, 'Esta opção não está disponível no momento.')
