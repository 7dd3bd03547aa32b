import { type Answer, get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { sendRequest } from '#/platform/httpClient'

// Requests for the PIX codes and billets (payment slips) with which customers pay their orders.

const asRecord = (json: unknown) => json as Record<string, unknown>

/** Returns a new PIX charge with its code (`qrCode`) and its expiry (`dataValidade`). Undefined if that fails. */
export async function createPix(codCliente: number, codPedido: string) {
  const answer = await post(Environment.urlPix, '/registro', { codPedido, codCliente }).catch(() => undefined)
  return answer && readPixCharge(answer)
}

/** Returns the PIX charge of an order. Null if the order has none, undefined if the service fails. */
export async function getPix(orderId: string) {
  const answer = await get(Environment.urlPix, path`/pedido/${orderId}`).catch(() => undefined)
  const isUnclear = !answer || answer.isFailing || (answer.isOk && answer.json === undefined)
  if (isUnclear) return undefined // the order may have a charge
  return readPixCharge(answer) ?? null // null: the order has no charge
}

const readPixCharge = (answer: Answer) => (answer.isOk ? answer.read().object('records', asRecord) : undefined)

type CreatedBillet = [bank: string, fields: Record<string, unknown>]

/** Creates the billet of an order. Returns the bank too, because each bank names the fields differently. Empty if that fails. */
export async function generateBillet(codCliente: number, codPedido: string): Promise<CreatedBillet | []> {
  const answer = await post(Environment.urlBillet, '', { codPedido, codCliente }).catch(() => undefined)
  const fields = answer?.isOk ? answer.read().object('results', asRecord) : undefined
  logBilletRequest({ codCliente, codPedido, billet: fields ? JSON.stringify(fields) : '', isSuccessful: !!fields })
  return answer && fields ? [answer.read().code('codBanco'), fields] : []
}

/** Downloads the billet (payment slip) of an order as a PDF file. Returns undefined if that fails. */
export async function getBoleto(codCliente: number, codPedido: string) {
  const address = Environment.urlGetBillet + path`/boleto/app/${codPedido}/c/${codCliente}`
  const file = await downloadPdf(address + path`/${Environment.billetAccessCode}`).catch(() => undefined)
  // the log gets the address without the access code, because everybody could open any billet with that code
  logBilletRequest({ codCliente, codPedido, billet: address, isSuccessful: file !== undefined })
  return file
}

async function downloadPdf(address: string) {
  // the billet service prescribes all these headers, even a `Content-Type` for a request without content
  const headers = {
    authorization: `Bearer ${Environment.bearerToken}`,
    'User-Agent': 'Chrome/56.0.2924.87',
    'Content-Type': 'application/pdf',
  }
  const response = await sendRequest(address, { headers, signal: AbortSignal.timeout(30_000) })
  if (response.status !== 200) return undefined
  return new Uint8Array(await response.arrayBuffer())
}

/**
 * Returns the service's answer about the billet (payment slip) of an order with products of other companies (marketplace). The
 * answer has no `results` if the billet doesn't exist yet. Returns undefined if the service fails.
 */
export async function getBoletoMarketplace(codCliente: number, codPedido: string) {
  const answer = await get(Environment.urlBillet, path`/pedido/${codPedido}/cliente/${codCliente}`).catch(() => undefined)
  const address = `${Environment.urlBillet}/${codPedido}` // for the log, without the customer's code
  logBilletRequest({ codCliente, codPedido, billet: address, isSuccessful: answer?.isOk === true })
  const isNotReadyYet = answer?.status === 404
  const isAnswered = answer?.isOk || isNotReadyYet
  return isAnswered ? asRecord(answer.json) : undefined
}

interface BilletRequest {
  codCliente: number
  codPedido: string
  /** For an existing billet, its URL. For a new one, the service's reply as JSON, or an empty text if creating it has failed. */
  billet: string
  isSuccessful: boolean
}

/** Tells the service's log whether a billet could be created or loaded. Nothing waits for this request. */
function logBilletRequest({ codCliente, codPedido, billet, isSuccessful }: BilletRequest) {
  const body = { codCliente: String(codCliente), urlBoleto: billet, pedido: codPedido, retorno: isSuccessful }
  void post(Environment.urlAux, '/boletos', body, { token: 'aux' }).catch(() => undefined)
}
