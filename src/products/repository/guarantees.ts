import { isRecord } from '#/core/models/read'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { GuaranteItemsModel, guaranteeOrder } from '#/products/models/guarantees/GuaranteeDetailModel'

// The extended warranties that a customer has bought. Each gives none when the service doesn't tell.

const ask = (place: string, body: object) =>
  post(Environment.urlCheckout, `/pedido/garantia/${place}`, body).catch(() => undefined)

export async function fetchMyGuarantees(customer: number) {
  const answer = await ask('listar', { codigoCliente: String(customer) })
  // who has none gets no list
  return answer?.isOk && isRecord(answer.json) ? answer.read('results').list('pedidos', guaranteeOrder) : undefined
}

export async function fetchGuaranteeDetail(customer: number, numeroPedido: string) {
  const answer = await ask('detalhes', { codigoCliente: String(customer), numeroPedido })
  if (answer?.status === 404) return []
  return answer?.isOk && isRecord(answer.json) ? answer.read('results').list('itens', GuaranteItemsModel.fromMap) : undefined
}
