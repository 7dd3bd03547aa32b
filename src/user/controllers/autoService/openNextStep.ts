import { OurSnackbar } from '#/core/OurSnackbar'
import { push, stack } from '#/routes/stack'
import { validateTicket } from '#/user/controllers/serviceTicket/validateTicket'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { getProductsList } from '#/user/repository/orders'
import type { AutoServiceController } from './AutoServiceController'

const refundAction = 'exibir opcoes vale compras/estorno de pagamento'
const newProductAction = 'substituir por novo produto'
const optionalActions = ['descrever ticket opcional', 'anexar imagem/video opcional']

/** An option without anything to do leads to further ones. */
export function openOption(controller: AutoServiceController, request: ServiceRequest) {
  if (request.followUps.length) return openNextStep(controller, request)
  const page = stack.top?.name
  if (page === 'SelfServiceSortPage') void push('SelfServiceRatingChildPage', { controller, request })
  else if (page === 'SelfServiceRatingChildPage') void push('PackagingConditionPage', { controller, request })
  else void push('SelfServiceSortPage', { controller, request })
}

/** Opens the page for what is to be done next. A request with nothing left to do becomes a ticket. */
export async function openNextStep(controller: AutoServiceController, request: ServiceRequest) {
  const { node, followUps, isInformativeScreen } = request
  const [action, ...others] = followUps
  if (!action) return validateTicket(controller, request)
  if (others.length) return openCombinedStep(controller, request)
  if (node.information && !isInformativeScreen) {
    const isEnough = node.marks[0] !== 'painel de inconsistencia'
    return void push('InformativePage', { controller, request: { ...request, followUps: isEnough ? [] : node.actions } })
  }

  const step = { controller, request: { ...request, followUps: action.followUps } }
  const nothing = { withDescription: false, descriptionRequired: false, withUpload: false, uploadRequired: false }
  switch (action.description) {
    case 'selecionar entrega':
      return openDeliveryStep(controller, step.request)
    case 'selecionar produtos':
      return void push('ProductsReturnPage', step)
    case 'selecionar produtos assistencia':
      return void push('TechnicalAssistanceProductPage', step)
    case 'descrever ticket obrigatorio':
      return void push('DescriptionAndUploadPage', { ...step, ...nothing, withDescription: true, descriptionRequired: true })
    case 'descrever ticket opcional':
      return void push('DescriptionAndUploadPage', { ...step, ...nothing, withDescription: true })
    case 'enviar comprovante obrigatorio':
      return void push('DescriptionAndUploadPage', { ...step, ...nothing, withUpload: true, uploadRequired: true })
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

/** Several things to do are one page together. */
function openCombinedStep(controller: AutoServiceController, request: ServiceRequest) {
  const { node, followUps } = request
  if (node.subject === 'Nota Fiscal') return openInvoiceStep(controller, request)
  if (node.type !== 'Troca/Devolução') return showOptionUnavailable()

  const after = (name: string) => followUps.filter(({ description }) => description === name).flatMap(action => action.followUps)
  const has = (...names: string[]) => followUps.some(({ description }) => names.includes(description))
  if (has(refundAction, newProductAction)) {
    const step = { controller, request: { ...request, followUps: after(refundAction) } }
    return void push('PaymentChargebackPage', { ...step, exchangeFollowUps: after(newProductAction) })
  }
  if (!has(...optionalActions)) return showOptionUnavailable()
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
  const deliveries = await fetchDeliveries(controller)
  if (!deliveries) return
  const [only, ...others] = deliveries
  if (!only || others.length) return void push('SelectDeliveryPage', { controller, request, deliveries })
  const chosen = { ...request, delivery: only.id, dataNF: only }
  void push('ProductsDeliveryPage', { controller, request: chosen, products: only.items })
}

async function openInvoiceStep(controller: AutoServiceController, request: ServiceRequest) {
  const { followUps, delivery } = request
  let { dataNF } = request
  if (!dataNF && delivery) {
    const deliveries = await fetchDeliveries(controller)
    if (!deliveries) return
    dataNF = deliveries.find(({ id }) => id === delivery)
  }
  const documents = ['download nf', 'download xml']
  const [hasInvoice, hasXml] = documents.map(name => followUps.some(({ description }) => description === name))
  const others = followUps.filter(({ description }) => !documents.includes(description))
  void push('ReceiptPage', {
    controller,
    request: { ...request, dataNF, followUps: others },
    hasInvoice: !!hasInvoice,
    hasXml: !!hasXml && !!dataNF && !dataNF.isMarketplace,
  })
}

/** None after a notice, or when the customer has gone elsewhere. */
async function fetchDeliveries({ orderId }: AutoServiceController) {
  const page = stack.top?.id
  const { value: deliveries } = await getProductsList(orderId)
  if (stack.top?.id !== page) return
  if (!deliveries) OurSnackbar.snackBarOf(true, 'Não foi possível carregar as entregas')
  return deliveries
}

/** The service may come to know things to do that this app doesn't. */
const showOptionUnavailable = () => OurSnackbar.snackBarOf(true, 'Esta opção não está disponível no momento.')
