import { post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { GuaranteItemsModel, parseOrderWithGuarantees } from '#/products/models/guarantees/GuaranteeDetailModel'

// The extended warranties that a customer has bought. If the service's answer contains no list, there are none.

export const fetchMyGuarantees = (customer: number) =>
  toResult(requestGuarantees('listar', { codigoCliente: String(customer) }), answer =>
    answer.read('results').list('pedidos', parseOrderWithGuarantees),
  )

/** Returns the products of an order that have an extended warranty. */
export const fetchGuaranteeDetail = (customer: number, numeroPedido: string) =>
  toResult(requestGuarantees('detalhes', { codigoCliente: String(customer), numeroPedido }), answer =>
    answer.read('results').list('itens', GuaranteItemsModel.fromMap),
  )

const requestGuarantees = (endpoint: 'listar' | 'detalhes', body: object) =>
  post(Environment.urlCheckout, `/pedido/garantia/${endpoint}`, body)
