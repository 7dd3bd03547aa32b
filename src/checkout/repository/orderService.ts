import { keepUnparsed, read } from '#/core/models/read'
import { type Answer, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { orderReplyTimeout } from './phoneCart'

export interface OrderRequest {
  checkoutId: number
  zipCode: string
  isPickup: boolean
  branchId: number | null
  /** Loyalty points that pay a part of the order. Undefined if the customer uses none. */
  points?: number
  ip: string | null
  partner?: [code: string, clickedAt: string]
}

export interface OrderReply {
  /** True if the order was placed. */
  response: boolean
  message: string
  /** The number of the placed order. Empty if the order was refused. */
  orderId: string
  /** Details of the result, not parsed yet. If products have changed, `ChangedProductsModel` reads the changes from them. */
  value: unknown
  /** True if the reply got lost, but the order was found among the customer's orders. */
  isFound?: boolean
}

/** Places the order. If it returns undefined, the order may have been placed all the same, or may still be placed later. */
export async function saveOrder(order: OrderRequest): Promise<OrderReply | undefined> {
  const body = buildOrderBody(order)
  const address = `/pedido/gravar?versao=v2&${Environment.parametersDefault}` // "…&channel=app&appVersion=…&device=…"
  const options = { query: { checkoutId: order.checkoutId }, timeout: orderReplyTimeout }
  const answer = await post(Environment.urlCheckout, address, body, options).catch(() => undefined)
  const reply = answer ? readOrderReply(answer) : undefined
  const isUnclear = reply === undefined // nobody knows whether the order was placed
  if (isUnclear) reportUnclearAnswer(answer, body)
  return reply
}

function buildOrderBody(order: OrderRequest) {
  const [partnerCode, partnerClickedAt] = order.partner ?? []
  return {
    checkoutId: order.checkoutId,
    canalOrigem: 'MOB',
    pontosSite: order.points === undefined ? undefined : String(order.points),
    diasEntrega: 3, // the same for every order, whenever it is delivered
    cep: order.zipCode,
    retiraCD: order.isPickup,
    idFilial: order.branchId,
    ipComprador: order.ip,
    parceiro: partnerCode,
    dataClique: partnerClickedAt,
  }
}

function reportUnclearAnswer(answer: Answer | undefined, body: object) {
  const request = `EndPoint: ${Environment.urlCheckout}/pedido/gravar - Body Enviado: ${JSON.stringify(body)}`
  const message = `Erro na gravacao do pedido => saveOrder([POST]) - ${request}`
  const { stack } = new Error()
  CrashLyticsManager.recordError(answer?.text ?? 'NoAnswer', stack, { message })
}

/** Returns undefined if it isn't clear whether the order was placed. */
function readOrderReply(answer: Answer): OrderReply | undefined {
  const reply = answer.read().object('results', parseOrderReply)
  if (isRefusalStatus(answer.status)) return readRefusal(answer, reply)
  if (!answer.isOk) return undefined
  const isPlacedWithoutNumber = reply?.response && !reply.orderId
  return isPlacedWithoutNumber ? undefined : reply
}

function isRefusalStatus(status: number) {
  const isClientError = status >= 400 && status < 500
  const mayOrderBePlaced = status === 408 || status === 409 // the gateway has timed out, or the cart was ordered before
  return isClientError && !mayOrderBePlaced
}

/** Returns undefined if the answer is no clear refusal, because the order may then have been placed. */
function readRefusal(answer: Answer, reply: OrderReply | undefined): OrderReply | undefined {
  if (reply?.response === false) return reply
  if (reply?.orderId) return undefined // an order with a number may have been placed
  // some refusals lack `response: false`, so an answer with only a message, in or outside of `results`, counts as a refusal too
  const message = reply?.message || answer.read().code('message')
  return message ? { response: false, message, orderId: '', value: reply?.value } : undefined
}

function parseOrderReply(json: unknown): OrderReply {
  const { flag, code, object } = read(json)
  // If this field is missing, an order with a number counts as placed. If it counted as refused, the customer could order twice.
  const isPlaced = flag('response', true)
  const value = object('value', keepUnparsed)
  return { response: isPlaced, message: code('message'), orderId: read(value).code('codPedido'), value }
}

/**
 * Returns the customer's orders of the last three months, at most ten, usually the newest first. Throws if no answer comes.
 *
 * - null: the service answers "not found", usually because the customer has no orders from these months.
 * - undefined: the service answers with another error, or the answer is unreadable.
 */
export async function fetchLatestOrders(clientId: number) {
  const filter = { codigoCliente: String(clientId), numeroPedido: '', status: '', periodo: '3-meses' }
  const firstPage = { page: 1, rpp: 10, trazerTodos: false }
  const answer = await post(Environment.urlCheckout, '/pedido/listar', filter, { query: firstPage, timeout: 10_000 })
  if (answer.isOk) return answer.parseList('results', parseListedOrder)
  if (answer.hasFoundNothing) return null // the service finds no orders
  return undefined // the service has failed
}

function parseListedOrder(json: unknown) {
  const { integer, text, decimal } = read(json)
  return { orderId: integer('codPedido'), date: text('dataPedido'), total: decimal('total', null) }
}

/** A week. */
export const defaultPartnerMinutes = '10080'

/** Returns for how many minutes a customer's orders count for a partner after a click on the partner's link. */
export async function getCookieTimePartner(code: string) {
  const answer = await get(Environment.urlCheckout, path`/parceiro/configuracoes/${code}`).catch(() => undefined)
  const agreedMinutes = answer?.isOk ? readPartnerLinkMinutes(answer) : ''
  return agreedMinutes === '' ? defaultPartnerMinutes : agreedMinutes
}

/** Returns how many minutes after a click on a partner's link an order still counts for the partner. Empty if none are set. */
function readPartnerLinkMinutes(answer: Answer) {
  const { flag, object } = answer.read('results')
  const hasSetting = flag('response')
  return hasSetting ? read(object('value', keepUnparsed)).code('minutosNoCookie') : ''
}

/** Updates the cart to the shop's current prices. */
export async function updateProductValue(checkoutId: number) {
  const answer = await put(Environment.urlCheckout, '/carrinho/precoproduto', { checkOutId: checkoutId })
  return answer.isOk
}

/** Creates a cart with the products of a past order. Returns the number of the cart, or null if the service refuses or fails. */
export async function getCartIdByOrder(codPedido: string, codCliente: string) {
  const body = { codPedido, codCliente, webSite: 'APP-KVO' }
  const answer = await post(Environment.urlCheckout, '/pedido/refazerpedido', body)
  const { flag, integer } = answer.read('results')
  const isCreated = answer.isOk && flag('response')
  return isCreated ? integer('value', null) : null
}
