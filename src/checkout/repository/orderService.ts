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
  const body = {
    checkoutId: order.checkoutId,
    canalOrigem: 'MOB',
    pontosSite: order.points === undefined ? undefined : String(order.points),
    diasEntrega: 3,
    cep: order.zipCode,
    retiraCD: order.isPickup,
    idFilial: order.branchId,
    ipComprador: order.ip,
    parceiro: order.partner?.[0],
    dataClique: order.partner?.[1],
  }
  const answer = await post(Environment.urlCheckout, `/pedido/gravar?versao=v2&${Environment.parametersDefault}`, body, {
    query: { checkoutId: order.checkoutId },
    timeout: orderReplyTimeout,
  }).catch(() => undefined)

  const reply = answer && readReply(answer)
  if (reply) return reply

  const message = `Erro na gravacao do pedido => saveOrder([POST]) - EndPoint: ${Environment.urlCheckout}/pedido/gravar - Body Enviado: ${JSON.stringify(body)}`
  CrashLyticsManager.recordError(answer?.text ?? 'NoAnswer', new Error().stack, { message })
}

/** Returns undefined if the answer doesn't tell whether the order was placed. */
function readReply(answer: Answer): OrderReply | undefined {
  const { status, isOk } = answer
  const reply = answer.read().object('results', parseReply)
  if (isOk) {
    const isNumberMissing = reply?.response && !reply.orderId
    return isNumberMissing ? undefined : reply
  }
  // 408: a gateway has stopped waiting for the service. 409: this cart was ordered before
  const mayBePlaced = status < 400 || status >= 500 || [408, 409].includes(status)
  if (mayBePlaced) return
  if (reply && !reply.response) return reply
  // Without a clear "no", it is a refusal only if there is a message and no order number.
  const message = reply?.message || answer.read().code('message')
  return message && !reply?.orderId ? { response: false, message, orderId: '', value: reply?.value } : undefined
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
  const answer = await post(
    Environment.urlCheckout,
    '/pedido/listar',
    { codigoCliente: String(clientId), numeroPedido: '', status: '', periodo: '3-meses' },
    { query: { page: 1, rpp: 10, trazerTodos: false }, timeout: 10_000 },
  )
  if (!answer.isOk) return answer.isEmpty ? null : undefined
  return answer.parseList('results', json => {
    const { integer, code, decimal } = read(json)
    return { orderId: integer('codPedido'), date: code('dataPedido'), total: decimal('total', null) }
  })
}

/** A week, for partners without an agreement of their own. */
export const defaultPartnerMinutes = '10080'

/** Returns for how many minutes after the click on a partner's link an order is credited to the partner. */
export async function getCookieTimePartner(code: string) {
  const answer = await get(Environment.urlCheckout, path`/parceiro/configuracoes/${code}`).catch(() => undefined)
  const results = answer?.isOk ? answer.read('results') : undefined
  const minutes = results?.flag('response') && results.object('value', value => read(value).code('minutosNoCookie'))
  return minutes || defaultPartnerMinutes
}

/** Updates the cart to the shop's current prices. Returns whether the service did so. */
export async function updateProductValue(checkoutId: number) {
  return (await put(Environment.urlCheckout, '/carrinho/precoproduto', { checkOutId: checkoutId })).isOk
}

/** Creates a cart with the products of a past order and returns its number. Returns null if the service refuses. */
export async function getCartIdByOrder(codPedido: string, codCliente: string) {
  const body = { codPedido, codCliente, webSite: 'APP-KVO' }
  const answer = await post(Environment.urlCheckout, '/pedido/refazerpedido', body)
  const { flag, integer } = answer.read('results')
  return answer.isOk && flag('response') ? integer('value', null) : null
}
