import { read } from '#/core/models/read'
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
  response: boolean
  message: string
  /** The number of the placed order. Empty if the order was refused. */
  orderId: string
  /** If the order was refused, its products that have changed: see `ChangedProductsModel`. */
  value: unknown
  /** True if the service's reply got lost, and the order was then found among the customer's orders. */
  isFound?: boolean
}

/**
 * Places the order. Returns undefined if the service doesn't answer, or says neither yes nor no. The order may be placed all the same,
 * even later.
 */
export async function saveOrder(order: OrderRequest): Promise<OrderReply | undefined> {
  const [partnerCode, partnerClickedAt] = order.partner ?? []
  const body = {
    checkoutId: order.checkoutId,
    canalOrigem: 'MOB',
    pontosSite: order.points === undefined ? undefined : String(order.points),
    diasEntrega: 3,
    cep: order.zipCode,
    retiraCD: order.isPickup,
    idFilial: order.branchId,
    ipComprador: order.ip,
    parceiro: partnerCode,
    dataClique: partnerClickedAt,
  }
  const answer = await post(Environment.urlCheckout, `/pedido/gravar?versao=v2&${Environment.parametersDefault}`, body, {
    query: { checkoutId: order.checkoutId },
    timeout: orderReplyTimeout,
  }).catch(() => undefined)

  const reply = answer && readReply(answer)
  if (!reply) reportMissingReply(answer, body)
  return reply
}

function reportMissingReply(answer: Answer | undefined, body: object) {
  const message = `Erro na gravacao do pedido => saveOrder([POST]) - EndPoint: ${Environment.urlCheckout}/pedido/gravar - Body Enviado: ${JSON.stringify(body)}`
  CrashLyticsManager.recordError(answer?.text ?? 'NoAnswer', new Error().stack, { message })
}

/** Returns undefined if the answer doesn't tell whether the order was placed. */
function readReply(answer: Answer): OrderReply | undefined {
  const reply = answer.read().object('results', parseReply)
  if (answer.isOk) {
    const isOrderNumberMissing = reply?.response && !reply.orderId
    return isOrderNumberMissing ? undefined : reply
  }
  return mayBePlacedDespite(answer.status) ? undefined : readRefusal(answer, reply)
}

/** Tells whether the service may have placed the order although the answer has this status, which isn't 200. */
function mayBePlacedDespite(status: number) {
  const hasGatewayTimedOut = status === 408
  const wasCartOrderedBefore = status === 409
  return status < 400 || status >= 500 || hasGatewayTimedOut || wasCartOrderedBefore
}

function readRefusal(answer: Answer, reply: OrderReply | undefined): OrderReply | undefined {
  const isClearRefusal = reply?.response === false
  if (isClearRefusal) return reply
  // without a clear "no", it is a refusal only if there is a message and no order number
  const message = reply?.message || answer.read().code('message')
  const isRefusal = message !== '' && !reply?.orderId
  return isRefusal ? { response: false, message, orderId: '', value: reply?.value } : undefined
}

function parseReply(json: unknown): OrderReply {
  const { flag, code, object } = read(json)
  return {
    // Without this field, the order counts as placed. If it counted as refused, the customer could order twice.
    response: flag('response', true),
    message: code('message'),
    orderId: object('value', value => read(value).code('codPedido')) ?? '',
    value: object('value', value => value),
  }
}

/**
 * Returns the customer's latest orders, the newest first. Returns null if the service has nothing for this customer, which mostly
 * means that they have never ordered. Returns undefined if the service fails, and throws if it doesn't answer.
 */
export async function fetchLatestOrders(clientId: number) {
  const filter = { codigoCliente: String(clientId), numeroPedido: '', status: '', periodo: '3-meses' }
  const firstPage = { page: 1, rpp: 10, trazerTodos: false }
  const answer = await post(Environment.urlCheckout, '/pedido/listar', filter, { query: firstPage, timeout: 10_000 })
  if (answer.isOk) return answer.parseList('results', parseLatestOrder)
  const hasNoOrders = answer.isEmpty
  return hasNoOrders ? null : undefined
}

function parseLatestOrder(json: unknown) {
  const { integer, code, decimal } = read(json)
  return { orderId: integer('codPedido'), date: code('dataPedido'), total: decimal('total', null) }
}

/** A week, for partners without an agreement of their own. */
export const defaultPartnerMinutes = '10080'

/** Returns for how many minutes after the click on a partner's link an order is credited to the partner. */
export async function getCookieTimePartner(code: string) {
  const answer = await get(Environment.urlCheckout, path`/parceiro/configuracoes/${code}`).catch(() => undefined)
  if (!answer?.isOk) return defaultPartnerMinutes
  const { flag, object } = answer.read('results')
  const hasAgreement = flag('response')
  const minutes = hasAgreement ? object('value', value => read(value).code('minutosNoCookie')) : undefined
  return minutes || defaultPartnerMinutes
}

/** Updates the cart to the shop's current prices. Returns whether the service did so. */
export async function updateProductValue(checkoutId: number) {
  const answer = await put(Environment.urlCheckout, '/carrinho/precoproduto', { checkOutId: checkoutId })
  return answer.isOk
}

/** Creates a cart with the products of a past order and returns its number. Returns null if the service refuses. */
export async function getCartIdByOrder(codPedido: string, codCliente: string) {
  const body = { codPedido, codCliente, webSite: 'APP-KVO' }
  const answer = await post(Environment.urlCheckout, '/pedido/refazerpedido', body)
  const { flag, integer } = answer.read('results')
  const isCreated = answer.isOk && flag('response')
  return isCreated ? integer('value', null) : null
}
