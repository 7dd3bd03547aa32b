import { read } from '#/core/models/read'
import { OrderDelivery } from './OrderDelivery'
import { OrderDeliveryAddress } from './OrderDeliveryAddress'
import { Pagamento } from './Pagamento'

export type OrderDetailModel = ReturnType<typeof OrderDetailModel.fromJson>

export const OrderDetailModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, code: textOrNumber, flag, list, object } = read(json)
    return {
      id: requiredInteger('codPedido'),
      /** The code of the customer, or of the company that the order is for. Requests for the order's documents need this code. */
      idClient: integer('codCliente'),
      date: textOrNumber('dataPedido'),
      payments: parsePayments(json),
      address: object('enderecoEntrega', OrderDeliveryAddress.fromJson),
      deliveries: list('entregas', OrderDelivery.fromJson),
      /** The content of the QR code that the customer shows in the store. Empty if there is none. */
      pickupLink: textOrNumber('linkRetiraCD'),
      hasTicket: flag('possuiTicketAutoAtendimento'),
      sale: object('dadosVendedor', parseSalesChannel),
    }
  },
}

function parsePayments(json: unknown) {
  const { list, object } = read(json)
  const payments = list('pagamentos', Pagamento.fromJson, null)
  if (payments) return payments
  // the service may send a single payment in place of the list
  const onlyPayment = object('pagamentos', Pagamento.fromJson)
  return onlyPayment ? [onlyPayment] : []
}

/** If the customer has placed the order in the app or on the site, `isByPhone` and `isBySalesperson` are false. */
function parseSalesChannel(json: unknown) {
  const { text } = read(json)
  const businessUnit = text('unidadeDeNegocio') // "Televendas" (sales by phone), or a store such as "Loja Paulista"
  return {
    isByPhone: businessUnit === 'Televendas',
    isBySalesperson: /loja|televendas/i.test(businessUnit), // in a store or by phone
    /** For an order that was placed in a store, this is the store's name. */
    channelName: text('canalDeVenda'),
  }
}
