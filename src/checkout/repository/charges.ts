import { type Answer, get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { sendRequest } from '#/platform/httpClient'

// Requests for the PIX codes and billets with which customers pay their orders.

/** Use it as `request.catch(returnUndefined)`: if no answer comes, the result is undefined instead of an error. */
const returnUndefined = () => undefined
const asRecord = (json: unknown) => json as Record<string, unknown>

/**
 * Creates a PIX charge for an order. Returns it with its code (`qrCode`) and its expiry (`dataValidade`). Returns undefined if that
 * fails.
 */
export async function createPix(codCliente: number, codPedido: string) {
  const answer = await post(Environment.urlPix, '/registro', { codPedido, codCliente }).catch(returnUndefined)
  return answer && readPixCharge(answer)
}

/** Returns the PIX charge of an order. Returns null if the order has none, and undefined if the service fails. */
export async function getPix(orderId: string) {
  const answer = await get(Environment.urlPix, path`/pedido/${orderId}`).catch(returnUndefined)
  const isServiceFailing = !answer || answer.isUnclear || (answer.isOk && answer.json === undefined)
  if (isServiceFailing) return undefined // unclear: the order may have a charge
  return readPixCharge(answer) ?? null // the order has no charge
}

const readPixCharge = (answer: Answer) => (answer.isOk ? answer.read().object('records', asRecord) : undefined)

type CreatedBillet = [bank: string, fields: Record<string, unknown>]

/**
 * Creates the billet of an order. Returns the bank's code and the billet's fields, which each bank names differently. Returns an empty
 * array if that fails.
 */
export async function generateBillet(codCliente: number, codPedido: string): Promise<CreatedBillet | []> {
  const answer = await post(Environment.urlBillet, '', { codPedido, codCliente }).catch(returnUndefined)
  const fields = answer?.isOk ? answer.read().object('results', asRecord) : undefined
  if (!answer || !fields) {
    logBilletRequest({ codCliente, codPedido, billet: '', isSuccessful: false })
    return []
  }
  logBilletRequest({ codCliente, codPedido, billet: JSON.stringify(fields), isSuccessful: true })
  const bank = answer.read().code('codBanco')
  return [bank, fields]
}

/** Downloads the billet of an order as a PDF file. Returns undefined if that fails. */
export async function getBoleto(codCliente: number, codPedido: string) {
  const address = Environment.urlGetBillet + path`/boleto/app/${codPedido}/c/${codCliente}`
  const file = await downloadPdf(address + path`/${Environment.billetAccessCode}`).catch(returnUndefined)
  // the log gets the address without the access code, because that code opens every billet
  logBilletRequest({ codCliente, codPedido, billet: address, isSuccessful: file !== undefined })
  return file
}

async function downloadPdf(address: string) {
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
 * Returns the response with the billet of an order from other companies (marketplace). The response has no `results` if there is no
 * billet yet. Returns undefined if the service fails.
 */
export async function getBoletoMarketplace(codCliente: number, codPedido: string) {
  const answer = await get(Environment.urlBillet, path`/pedido/${codPedido}/cliente/${codCliente}`).catch(returnUndefined)
  const hasBillet = answer?.isOk === true
  logBilletRequest({ codCliente, codPedido, billet: `${Environment.urlBillet}/${codPedido}`, isSuccessful: hasBillet })
  const isBilletMissing = answer?.status === 404
  return hasBillet || isBilletMissing ? asRecord(answer.json) : undefined
}

interface BilletRequest {
  codCliente: number
  codPedido: string
  /** The address of the billet. For a billet that was just created, its fields as JSON. Empty if it couldn't be created. */
  billet: string
  isSuccessful: boolean
}

/** Writes into the service's log whether a billet could be created or loaded. Nothing waits for this request, and it may fail. */
function logBilletRequest({ codCliente, codPedido, billet, isSuccessful }: BilletRequest) {
  const body = { codCliente: String(codCliente), urlBoleto: billet, pedido: codPedido, retorno: isSuccessful }
  void post(Environment.urlAux, '/boletos', body, { token: 'aux' }).catch(returnUndefined)
}
