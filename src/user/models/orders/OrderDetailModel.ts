import { read, required } from '#/core/models/read'
import { OrderDelivery } from './OrderDelivery'
import { OrderDeliveryAddress } from './OrderDeliveryAddress'
import { Pagamento } from './Pagamento'

export type OrderDetailModel = ReturnType<typeof OrderDetailModel.fromJson>

/** All that is known of one order. */
export const OrderDetailModel = {
  fromJson(json: unknown) {
    const { integer, code, flag, list, object } = read(json)
    return {
      id: required(integer('codPedido', null)),
      /** Of the customer, or of the company that the order is for: whoever asks for its documents names this one. */
      idClient: integer('codCliente'),
      date: code('dataPedido'),
      payments:
        list('pagamentos', Pagamento.fromJson, undefined) ?? object('pagamentos', json => [Pagamento.fromJson(json)]) ?? [],
      address: object('enderecoEntrega', OrderDeliveryAddress.fromJson),
      deliveries: list('entregas', OrderDelivery.fromJson),
      /** What the pickup's QR code says; empty until the order can be picked up. */
      pickupLink: code('linkRetiraCD'),
      /** The customer has asked for help with it. */
      hasTicket: flag('possuiTicketAutoAtendimento'),
      sale: object('dadosVendedor', parseSale),
    }
  },
}

/** Who sold the order, when it wasn't bought here. */
function parseSale(json: unknown) {
  const { text } = read(json)
  const unit = text('unidadeDeNegocio')
  return {
    isByPhone: unit === 'Televendas',
    isInStore: /loja|televendas/i.test(unit),
    channel: text('canalDeVenda'),
  }
}
