import { type Answer, get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { sendRequest } from '#/platform/httpClient'

// What an order is paid with.

const ignoreError = () => undefined
const record = (json: unknown) => json as Record<string, unknown>

/** A new PIX charge for an order: `qrCode`, `dataValidade`. */
export const createPix = (codCliente: number, codPedido: string) =>
  post(Environment.urlPix, '/registro', { codPedido, codCliente }).then(readPix, ignoreError)

/** The PIX charge that an order has: null when there is none, nothing while nobody can tell. */
export const getPix = (orderId: string) =>
  get(Environment.urlPix, path`/pedido/${orderId}`).then(answer => {
    const isClear = !answer.isUnclear && !(answer.isOk && answer.json === undefined)
    return isClear ? (readPix(answer) ?? null) : undefined
  }, ignoreError)

const readPix = (answer: Answer) => (answer.isOk ? answer.read().object('records', record) : undefined)

/** The billet of an order: the bank's code and what that bank tells; an empty list when there is none. */
export async function generateBillet(
  codCliente: number,
  codPedido: string,
): Promise<[] | [bank: string, billet: Record<string, unknown>]> {
  const answer = await post(Environment.urlBillet, '', { codPedido, codCliente }).catch(ignoreError)
  const billet = answer?.isOk ? answer.read().object('results', record) : undefined
  logBillet(codCliente, billet ? JSON.stringify(billet) : '', codPedido, !!billet)
  return answer && billet ? [answer.read().code('codBanco'), billet] : []
}

/** The billet as a PDF file; none when it can't be had. */
export async function getBoleto(codCliente: number, codPedido: string) {
  const address = Environment.urlGetBillet + path`/boleto/app/${codPedido}/c/${codCliente}`
  const file = await getFile(address + path`/${Environment.billetAccessCode}`).catch(ignoreError)
  logBillet(codCliente, address, codPedido, !!file)
  return file
}

async function getFile(address: string) {
  const authorization = `Bearer ${Environment.bearerToken}`
  const headers = { authorization, 'User-Agent': 'Chrome/56.0.2924.87', 'Content-Type': 'application/pdf' }
  const response = await sendRequest(address, { headers, signal: AbortSignal.timeout(30_000) })
  return response.status === 200 ? new Uint8Array(await response.arrayBuffer()) : undefined
}

/** The billet of an order from other shops; a 404 answers too, without a billet. */
export async function getBoletoMarketplace(codCliente: number, codPedido: string) {
  const answer = await get(Environment.urlBillet, path`/pedido/${codPedido}/cliente/${codCliente}`).catch(ignoreError)
  logBillet(codCliente, `${Environment.urlBillet}/${codPedido}`, codPedido, !!answer?.isOk)
  return answer?.isOk || answer?.status === 404 ? record(answer.json) : undefined
}

/** Nobody waits for the log. */
function logBillet(customer: number, urlBoleto: string, pedido: string, retorno: boolean) {
  const body = { codCliente: String(customer), urlBoleto, pedido, retorno }
  void post(Environment.urlAux, '/boletos', body, { token: 'aux' }).catch(ignoreError)
}
