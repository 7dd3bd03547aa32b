import { type Answer, get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { sendRequest } from '#/platform/httpClient'

// Requests for the PIX codes and billets with which customers pay their orders.

const ignoreError = () => undefined
const asRecord = (json: unknown) => json as Record<string, unknown>

/** Creates a PIX charge for an order. It contains the code (`qrCode`) and its expiry (`dataValidade`). Undefined if that fails. */
export const createPix = (codCliente: number, codPedido: string) =>
  post(Environment.urlPix, '/registro', { codPedido, codCliente }).then(readPix, ignoreError)

/** Returns the PIX charge of an order. Null if the order has none, undefined if the service fails. */
export const getPix = (orderId: string) =>
  get(Environment.urlPix, path`/pedido/${orderId}`).then(answer => {
    const isUnreadable = answer.isOk && answer.json === undefined
    if (answer.isUnclear || isUnreadable) return undefined
    return readPix(answer) ?? null
  }, ignoreError)

const readPix = (answer: Answer) => (answer.isOk ? answer.read().object('records', asRecord) : undefined)

/** Creates the billet of an order. Returns the bank's code and the billet in that bank's own format. Empty if that fails. */
export async function generateBillet(
  codCliente: number,
  codPedido: string,
): Promise<[] | [bank: string, billet: Record<string, unknown>]> {
  const answer = await post(Environment.urlBillet, '', { codPedido, codCliente }).catch(ignoreError)
  const billet = answer?.isOk ? answer.read().object('results', asRecord) : undefined
  sendBilletLoadResult(codCliente, billet ? JSON.stringify(billet) : '', codPedido, !!billet)
  return answer && billet ? [answer.read().code('codBanco'), billet] : []
}

/** Downloads the billet of an order as a PDF file. Returns undefined if that fails. */
export async function getBoleto(codCliente: number, codPedido: string) {
  const addressWithoutCode = Environment.urlGetBillet + path`/boleto/app/${codPedido}/c/${codCliente}`
  const file = await downloadPdf(addressWithoutCode + path`/${Environment.billetAccessCode}`).catch(ignoreError)
  sendBilletLoadResult(codCliente, addressWithoutCode, codPedido, !!file)
  return file
}

async function downloadPdf(address: string) {
  const authorization = `Bearer ${Environment.bearerToken}`
  const headers = { authorization, 'User-Agent': 'Chrome/56.0.2924.87', 'Content-Type': 'application/pdf' }
  const response = await sendRequest(address, { headers, signal: AbortSignal.timeout(30_000) })
  return response.status === 200 ? new Uint8Array(await response.arrayBuffer()) : undefined
}

/**
 * Returns the response with the billet of an order from other companies (marketplace). The response has no `results` if there is no
 * billet yet. Returns undefined if the service fails.
 */
export async function getBoletoMarketplace(codCliente: number, codPedido: string) {
  const answer = await get(Environment.urlBillet, path`/pedido/${codPedido}/cliente/${codCliente}`).catch(ignoreError)
  sendBilletLoadResult(codCliente, `${Environment.urlBillet}/${codPedido}`, codPedido, !!answer?.isOk)
  const isBilletMissing = answer?.status === 404
  return answer?.isOk || isBilletMissing ? asRecord(answer.json) : undefined
}

/** Tells the service whether a billet could be loaded. Nothing waits for this request, and it may fail. */
function sendBilletLoadResult(customer: number, addressOrContent: string, orderId: string, isLoaded: boolean) {
  const body = { codCliente: String(customer), urlBoleto: addressOrContent, pedido: orderId, retorno: isLoaded }
  void post(Environment.urlAux, '/boletos', body, { token: 'aux' }).catch(ignoreError)
}
