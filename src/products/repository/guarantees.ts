import { found, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { GuaranteItemsModel, guaranteeOrder } from '#/products/models/guarantees/GuaranteeDetailModel'

// The extended warranties that a customer has bought. Who has none gets no list.

export const fetchMyGuarantees = (customer: number) =>
  found(ask('listar', { codigoCliente: String(customer) }), answer => answer.read('results').list('pedidos', guaranteeOrder))

export const fetchGuaranteeDetail = (customer: number, numeroPedido: string) =>
  found(ask('detalhes', { codigoCliente: String(customer), numeroPedido }), answer =>
    answer.read('results').list('itens', GuaranteItemsModel.fromMap),
  )

const ask = (place: string, body: object) => post(Environment.urlCheckout, `/pedido/garantia/${place}`, body)
