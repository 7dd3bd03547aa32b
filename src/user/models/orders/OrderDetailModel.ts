import { read } from '#/core/models/read'
import { OrderDelivery } from './OrderDelivery'
import { OrderDeliveryAddress } from './OrderDeliveryAddress'
import { Pagamento } from './Pagamento'

export type OrderDetailModel = ReturnType<typeof OrderDetailModel.fromJson>

export const OrderDetailModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, code, flag, list, object } = read(json)
    return {
      id: requiredInteger('codPedido'),
      /** The code of the customer, or of the company that the order is for. Requests for the order's documents need this code. */
      idClient: integer('codCliente'),
      date: code('dataPedido'),
      payments: parsePayments(json),
      address: object('enderecoEntrega', OrderDeliveryAddress.fromJson),
      deliveries: list('entregas', OrderDelivery.fromJson),
      /** The content of the QR code that the customer shows in the store. Empty if there is none. */
      pickupLink: code('linkRetiraCD'),
      hasTicket: flag('possuiTicketAutoAtendimento'),
      sale: object('dadosVendedor', parseSalesChannel),
    }
  },
}

function parsePayments(json: unknown) {
  const { list, object } = read(json)
  const payments = list('pagamentos', Pagamento.fromJson, null)
  if (payments) return payments
  // the service may send a single payment without a list
  const onlyPayment = object('pagamentos', Pagamento.fromJson)
  return onlyPayment ? [onlyPayment] : []
}

/** If the customer has placed the order in the app or on the site, `isByPhone` and `isBySalesperson` are false. */
function parseSalesChannel(json: unknown) {
  const { text } = read(json)
  const unit = text('unidadeDeNegocio')
  return {
    isByPhone: unit === 'Televendas',
    // each store has its own unit, such as "Loja Paulista"
    isBySalesperson: /loja|televendas/i.test(unit),
    /** The name of the store, if the order was placed in one. Otherwise, the app ignores this text. */
    channel: text('canalDeVenda'),
  }
}
