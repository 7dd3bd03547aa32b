import { read } from '#/core/models/read'
import { AutoAtendimentoProduto } from './AutoAtendimentoProduto'

export type OrderDeliveryModel = ReturnType<typeof OrderDeliveryModel.fromJson>

/** One of an order's deliveries, as the help with the order needs it. */
export const OrderDeliveryModel = {
  fromJson(json: unknown) {
    const { code, flag, text, list } = read(json)
    return {
      id: code('idEntrega'),
      hasInvoice: flag('nfDisponivel'),
      /** Another shop delivers, and gives its invoice by a link. */
      isMarketplace: flag('entregaMktplace'),
      invoiceLink: text('linkNfe'),
      carrier: text('nomeTransportadora'),
      items: list('itens', AutoAtendimentoProduto.fromDocument),
    }
  },
}
