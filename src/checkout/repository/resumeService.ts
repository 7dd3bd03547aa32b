import { Data } from '#/appConfig/Data'
import { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { isRecord } from '#/core/models/read'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { InvalidFormatException, UnknownException } from '#/core/utils/exceptions'
import { sendDeliveryRequest } from './deliveryRequests'
import { throwIfRefused } from './throwIfRefused'

/** What asks: a step of the purchase, or a work on the cart. */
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

/** Names the delivery that a question puts onto the service's cart; one without a postal code takes it off. */
export const getDeliveryKey = ({ checkoutId, zipCode, calculatesShipping, ...way }: Omit<ResumeRequest, 'screen'>) =>
  JSON.stringify([
    checkoutId,
    (calculatesShipping && zipCode) || '',
    (way.isPickup && way.establishmentId) || 0,
    !!way.isAlternativeOption,
    !!way.saveOptionZuno,
  ])

const requestResume = (request: ResumeRequest) => sendDeliveryRequest(getDeliveryKey(request), () => postResume(request))

const postResume = (request: ResumeRequest) =>
  post(
    Environment.urlCheckout,
    `/carrinho/produto/checkout/v2?${Environment.parametersDefault}`,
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
      step: request.step ?? undefined,
    },
    { query: { checkoutId: request.checkoutId, screen: request.screen } },
  )

/** The server's view of the cart, whatever the status; an answer without one is an error. */
export async function getResumeOrder(request: ResumeRequest) {
  const answer = await requestResume(request)
  const isTold = answer.read('results').has('resumoCheckOut')
  const { results } = ((isTold ? answer : throwIfRefused(answer)).json ?? {}) as { results?: unknown }
  if (!isRecord(results)) throw new InvalidFormatException('Resumo do pedido ilegível')
  return ResumeOrderModel.fromJson(results, request.screen)
}

/** Only the deliveries with their products, as the server sends them. A service that fails is no empty cart. */
export async function getCartDeliveries(checkoutId: number, screen: Screen, clientId = 0) {
  const answer = throwIfRefused(await requestResume({ checkoutId, screen, clientId }))
  const { has, list } = answer.read('results')
  if (!answer.isOk || !has('entregas')) throw new UnknownException(`Status ${answer.status}`)
  return list('entregas', delivery => delivery as Record<string, unknown>)
}
