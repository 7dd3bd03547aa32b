import { read, required } from '#/core/models/read'

export type OrderModel = ReturnType<typeof OrderModel.fromJson>

/** An order in the list of orders. */
export const OrderModel = {
  fromJson(json: unknown) {
    const { requiredInteger, integer, code: textOrNumber, decimal } = read(json)
    return {
      id: requiredInteger('codPedido'),
      /** The code of the customer, or of the company that the order is for. */
      idClient: integer('codCliente'),
      /** For example "10/05/2027". Shown to the customer as the service has written it. */
      date: textOrNumber('dataPedido'),
      // `required` leaves out an order without a total, which would otherwise be shown with R$ 0,00
      total: required(decimal('total', null)),
    }
  },
}
