import { read } from '#/core/models/read'
import { AutoAtendimentoProduto as OrderItem } from './AutoAtendimentoProduto'

export type OrderDeliveryModel = ReturnType<typeof OrderDeliveryModel.fromJson>

/** A delivery of an order, with the fields that the help pages need. */
export const OrderDeliveryModel = {
  fromJson(json: unknown) {
    const { code, flag, text, list } = read(json)
    return {
      id: code('idEntrega'),
      hasInvoice: flag('nfDisponivel'),
      /** True if another company sells and delivers the products. The invoice is then at `invoiceLink`. */
      isMarketplace: flag('entregaMktplace'),
      invoiceLink: text('linkNfe'),
      carrier: text('nomeTransportadora'),
      items: list('itens', OrderItem.fromDocument),
    }
  },
}
