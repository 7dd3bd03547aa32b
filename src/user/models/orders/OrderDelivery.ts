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
      /** Empty when the service gives none. */
      id: code('idEntrega'),
      address: OrderDeliveryAddress.fromJson(json),
      items: list('itens', Iten.fromJson),
      /** The whole way, the points that lie ahead too. */
      tracking: list('tracking', Tracking.fromJson),
      shipment: object('objeto', parseShipment),
      /** The shop that sells and delivers. */
      marketplace: object('mktplaceIn', MarketplaceModel.fromJson),
      isMarketplace: flag('entregaMktplace'),
      /** A voucher for something that came back. */
      isExchange: flag('trocaDevolucao'),
      /** The customer picks it up; null when the service doesn't tell. */
      isPickup: flag('retiraCD', null),
      isTransfer: has('retiraTransferencia'),
      isBoughtInStore: flag('compradoNaLoja'),
      isExpress: flag('entregaZuno', null),
      storeName: text('nomeEstabelecimento'),
      /** Where it leaves from. */
      warehouse: text('nomeEstabelecimentoSaida'),
      weekdayHours: text('horarioFuncionamentoSegundaSexta'),
      saturdayHours: text('horarioFuncionamentoSabado'),
      /** As the service words it. */
      promisedDate: text('dataEntregaPrometida'),
      minDate: parseServerDate(text('prazoMinimoEntrega')),
      maxDate: parseServerDate(text('prazoMaximoEntrega')),
      businessDays: integer('qtdDiasUteis', null),
    }
  },
}

function parseShipment(json: unknown) {
  const { code, text, flag } = read(json)
  return {
    /** Where it is: "PNA" is a refused payment. */
    point: text('ponto'),
    carrier: text('nomeTransportadora'),
    carrierLink: text('linkTransportadora'),
    /** What the carrier knows it by; empty before it is on its way. */
    trackingId: code(flag('isCorreio') ? 'numeroObjetoTracking' : 'nfNumero'),
    /** Of another shop, which gives its invoice by a link. */
    invoiceLink: text('linkNfe'),
  }
}
