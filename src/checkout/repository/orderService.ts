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
  /** Loyalty points that pay a part; none when they aren't used. */
  points?: number
  ip: string | null
  partner?: [code: string, clickedAt: string]
}

export interface OrderReply {
  response: boolean
  message: string
  /** Number of the placed order. */
  orderId: string
  /** Of a refused order the reasons. */
  value: unknown
  /** No answer came: the order list has told. */
  isFound?: boolean
}

/** A clear yes or no. Whatever else comes, or doesn't: the order may be placed all the same, even later. */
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

function readReply(answer: Answer) {
  const { status, isOk } = answer
  const reply = answer.read().object('results', parseReply)
  if (isOk) return reply?.response && !reply.orderId ? undefined : reply
  // somebody has given up waiting, or the cart was ordered before
  if (status < 400 || status >= 500 || [408, 409].includes(status)) return
  if (reply && !reply.response) return reply
  // a refusal has words, and names no order
  const message = reply?.message || answer.read().code('message')
  return message && !reply?.orderId ? { response: false, message, orderId: '', value: reply?.value } : undefined
}

function parseReply(json: unknown): OrderReply {
  const { flag, code, object } = read(json)
  return {
    // only a clear no is one: whoever takes silence for it orders twice
    response: flag('response', true),
    message: code('message'),
    orderId: object('value', value => read(value).code('codPedido')) ?? '',
    value: object('value', value => value),
  }
}

/**
 * The customer's latest orders, the newest first; undefined when the service can't tell. Null when it has nothing for this
 * customer at all: mostly they have never ordered.
 */
export async function getLatestOrders(clientId: number) {
  const answer = await post(
    Environment.urlCheckout,
    '/pedido/listar',
    { codigoCliente: String(clientId), numeroPedido: '', status: '', periodo: '3-meses' },
    { query: { page: 1, rpp: 10, trazerTodos: false }, timeout: 10_000 },
  )
  if (!answer.isOk) return answer.isEmpty ? null : undefined
  return answer.list('results', json => {
    const { integer, code, decimal } = read(json)
    return { orderId: integer('codPedido'), date: code('dataPedido'), total: decimal('total', null) }
  })
}

/** The minutes of a partner without an agreement. */
export const defaultPartnerMinutes = '10080'

/** Minutes after the click during which an order is credited to the partner. */
export async function getCookieTimePartner(code: string) {
  const answer = await get(Environment.urlCheckout, path`/parceiro/configuracoes/${code}`).catch(() => undefined)
  const results = answer?.isOk ? answer.read('results') : undefined
  const minutes = results?.flag('response') && results.object('value', value => read(value).code('minutosNoCookie'))
  return minutes || defaultPartnerMinutes
}

/** Accepts the present prices for the cart. */
export async function updateProductValue(checkoutId: number) {
  return (await put(Environment.urlCheckout, '/carrinho/precoproduto', { checkOutId: checkoutId })).isOk
}

/** A new cart with the products of a past order; none when the service makes none. */
export async function getCartIdByOrder(codPedido: string, codCliente: string) {
  const body = { codPedido, codCliente, webSite: 'APP-KVO' }
  const answer = await post(Environment.urlCheckout, '/pedido/refazerpedido', body)
  const { flag, integer } = answer.read('results')
  return answer.isOk && flag('response') ? integer('value', null) : null
}
