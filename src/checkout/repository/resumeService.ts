import { Data } from '#/appConfig/Data'
import { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { keepUnparsed } from '#/core/models/read'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { InvalidFormatException, UnknownException } from '#/core/utils/exceptions'
import { sendDeliveryRequest } from './deliveryRequests'
import { RefusedWithoutReason, throwIfRefusedWithReason } from './throwIfRefusedWithReason'

/** The service's name for the screen or the task that needs the cart. */
export type Screen =
  | 'carrinho'
  | 'ship'
  | 'opcoes-entrega'
  | 'opcoes-pagamento'
  | 'orderResume'
  | 'resumeOrder'
  | 'recuperaCarrinho'
  | 'refazerPedido'
  | 'favoritos'

export interface ResumeRequest {
  checkoutId: number
  screen: Screen
  clientId?: number
  zipCode?: string
  calculatesShipping?: boolean
  isPickup?: boolean
  establishmentId?: number | null
  isAlternativeOption?: boolean
  saveOptionZuno?: boolean
  step?: string
}

/** Returns a text such as `[7,"01001000",0,false,false]`. It is the same for all requests that set the same delivery. */
export function getDeliveryRequestKey(request: Omit<ResumeRequest, 'screen'>) {
  const { checkoutId, zipCode = '', isAlternativeOption = false, saveOptionZuno: isExpress = false } = request
  // without `calculatesShipping`, the service removes the delivery and ignores the postal code, so leave it out of the key
  const destination = request.calculatesShipping ? zipCode : ''
  const pickupStore = (request.isPickup && request.establishmentId) || 0
  return JSON.stringify([checkoutId, destination, pickupStore, isAlternativeOption, isExpress])
}

const fetchCartAndTrackDelivery = (request: ResumeRequest) =>
  sendDeliveryRequest(getDeliveryRequestKey(request), () => fetchCartAndSetDelivery(request))

const fetchCartAndSetDelivery = (request: ResumeRequest) =>
  post(
    Environment.urlCheckout,
    `/carrinho/produto/checkout/v2?${Environment.parametersDefault}`, // "channel=app&appVersion=…&device=…"
    {
      checkoutId: request.checkoutId,
      cep: request.zipCode ?? '',
      calculaFrete: request.calculatesShipping ?? false,
      codigoCliente: request.clientId ?? 0,
      retiraCD: request.isPickup ?? false,
      idEstabelecimento: request.establishmentId ?? null,
      opcaoAlternativa: request.isAlternativeOption ?? false, // fewer parcels, but later
      mostraOpcaoZuno: Data.genericConfig.habilitaEntregaZuno, // Zuno is the express delivery
      salvaOpcaoZuno: request.saveOptionZuno ?? false,
      multiplosCdsRetira: true,
      step: request.step, // "REV" for the order review
    },
    { query: { checkoutId: request.checkoutId, screen: request.screen } }, // the service expects `checkoutId` here too
  )

/** Returns the cart with its totals and deliveries. */
export async function getResumeOrder(request: ResumeRequest) {
  const answer = await fetchCartAndTrackDelivery(request)
  // a cart with totals is valid, even if the service sends it with the status of an error
  const hasTotals = answer.read('results').has('resumoCheckOut')
  if (!hasTotals) {
    throwIfRefusedWithReason(answer)
    // without the next lines, a failure or a refusal could look like a cart that costs nothing
    if (answer.isFailing) throw new UnknownException(`Status ${answer.status}`)
    if (answer.isRefusal || answer.hasRefusalInBody) throw new RefusedWithoutReason()
  }
  const cart = answer.read().object('results', keepUnparsed)
  if (!cart) throw new InvalidFormatException('Resumo do pedido ilegível')
  return ResumeOrderModel.fromJson(cart, request.screen) // defaults replace missing totals
}

/**
 * Returns the cart's deliveries, not parsed yet. Caution: this changes the cart. The request names no delivery, so the service
 * forgets the one that the customer has chosen.
 */
export async function fetchCartDeliveries(checkoutId: number, screen: Screen, clientId = 0) {
  const answer = await fetchCartAndTrackDelivery({ checkoutId, screen, clientId })
  throwIfRefusedWithReason(answer)
  const { has, list } = answer.read('results')
  const isListReliable = answer.isOk && has('entregas')
  // don't return an empty list if the service fails, because the cart would seem to be empty
  if (!isListReliable) throw new UnknownException(`Status ${answer.status}`)
  return list('entregas', delivery => delivery as Record<string, unknown>)
}
