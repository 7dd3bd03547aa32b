import { Data } from '#/appConfig/Data'
import { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { keepUnparsed, read } from '#/core/models/read'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { InvalidFormatException, UnknownException } from '#/core/utils/exceptions'
import { sendDeliveryRequest } from './deliveryRequests'
import { throwIfRefused } from './throwIfRefused'

/** Tells the service where in the app the cart is needed: in a step of the checkout, or elsewhere, as in the favourite lists. */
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
  const { checkoutId, isAlternativeOption = false, saveOptionZuno = false } = request
  // without `calculatesShipping`, the service ignores the postal code and removes the delivery from the cart
  const zipCode = request.calculatesShipping ? (request.zipCode ?? '') : ''
  const pickupStore = request.isPickup ? (request.establishmentId ?? 0) : 0
  return JSON.stringify([checkoutId, zipCode, pickupStore, isAlternativeOption, saveOptionZuno])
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
      opcaoAlternativa: request.isAlternativeOption ?? false,
      mostraOpcaoZuno: Data.genericConfig.habilitaEntregaZuno,
      salvaOpcaoZuno: request.saveOptionZuno ?? false,
      multiplosCdsRetira: true,
      step: request.step,
    },
    { query: { checkoutId: request.checkoutId, screen: request.screen } }, // the service expects `checkoutId` here too
  )

/** Returns the cart with its totals and deliveries. */
export async function getResumeOrder(request: ResumeRequest) {
  const answer = await fetchCartAndTrackDelivery(request)
  const results = answer.read().object('results', keepUnparsed)
  // The service sometimes sends a valid cart with the status of an error, so the status counts only if the totals are missing.
  const hasTotals = read(results).has('resumoCheckOut')
  if (!hasTotals) throwIfRefused(answer) // without a refusal, defaults replace the missing totals
  if (!results) throw new InvalidFormatException('Resumo do pedido ilegível') // the answer has no cart, but is no refusal either
  return ResumeOrderModel.fromJson(results, request.screen)
}

/**
 * Returns the cart's deliveries, not parsed yet. Caution: the request contains no chosen delivery, so the service also forgets
 * which delivery the customer has chosen.
 */
export async function fetchCartDeliveries(checkoutId: number, screen: Screen, clientId = 0) {
  const answer = await fetchCartAndTrackDelivery({ checkoutId, screen, clientId })
  throwIfRefused(answer)
  const { has, list } = answer.read('results')
  const isListReliable = answer.isOk && has('entregas')
  // don't return an empty list if the service fails, because the cart would seem to be empty
  if (!isListReliable) throw new UnknownException(`Status ${answer.status}`)
  return list('entregas', delivery => delivery as Record<string, unknown>)
}
