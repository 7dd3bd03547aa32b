import { parseServerDate } from '#/core/functions/dates'
import { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { read } from '#/core/models/read'
import { Iten } from './Iten'
import { OrderDeliveryAddress } from './OrderDeliveryAddress'
import { Tracking } from './Tracking'

export type OrderDelivery = ReturnType<typeof OrderDelivery.fromJson>

export const OrderDelivery = {
  fromJson(json: unknown) {
    const { code, text, flag, integer, list, object, has } = read(json)
    return {
      id: code('idEntrega'),
      address: OrderDeliveryAddress.fromJson(json),
      items: list('itens', Iten.fromJson),
      /** The steps of the delivery, such as "shipped", also those that it hasn't reached yet. */
      tracking: list('tracking', Tracking.fromJson),
      shipment: object('objeto', parseShipment),
      /** The company that sells and delivers the products. It may be this store itself, Torvale. */
      marketplace: object('mktplaceIn', MarketplaceModel.fromJson),
      isMarketplace: flag('entregaMktplace'),
      /** True for a voucher that the customer gets for returned products. The service lists it among the deliveries. */
      isExchange: flag('trocaDevolucao'),
      /** True if the customer picks the products up in a store. */
      isPickup: flag('retiraCD'),
      /** True if the products go to the customer's home. If the service doesn't say, this and `isPickup` are both false. */
      isSentHome: flag('retiraCD', null) === false,
      hasTransferInfo: has('retiraTransferencia'),
      isBoughtInStore: flag('compradoNaLoja'),
      isExpress: flag('entregaZuno', null),
      /** The store where the customer picks the products up. */
      storeName: text('nomeEstabelecimento'),
      /** The store or warehouse that ships the products. */
      warehouse: text('nomeEstabelecimentoSaida'),
      weekdayHours: text('horarioFuncionamentoSegundaSexta'),
      saturdayHours: text('horarioFuncionamentoSabado'),
      /** When the delivery arrives, for example "10/05/2027". Shown to the customer as the service has written it. */
      promisedDate: text('dataEntregaPrometida'),
      minDate: parseServerDate(text('prazoMinimoEntrega')),
      maxDate: parseServerDate(text('prazoMaximoEntrega')),
      businessDays: integer('qtdDiasUteis', null),
    }
  },
}

function parseShipment(json: unknown) {
  const { code, text, flag } = read(json)
  // the postal service has a number for each parcel, other carriers use the number of the invoice
  const trackingId = flag('isCorreio') ? code('numeroObjetoTracking') : code('nfNumero')
  return {
    /** The code of the latest step, such as "PNA" (payment refused) or "I4" (delivered). In `tracking`, "ENT" means delivered. */
    stepCode: text('ponto'),
    carrier: text('nomeTransportadora'),
    carrierLink: text('linkTransportadora'),
    /** Identifies the delivery at the carrier. Empty until the service knows this number. */
    trackingId,
    /** The link to the invoice of another company that sells the products. For the store's own invoices, use `getNF`. */
    invoiceLink: text('linkNfe'),
  }
}
