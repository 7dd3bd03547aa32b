import { parseBrazilianDateTimeToMs } from '#/core/functions/dates'
import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ProductOutletModel = ReturnType<typeof ProductOutletModel.fromJson>

/** A product at a price that is valid only for some days. */
export const ProductOutletModel = {
  fromJson(json: unknown) {
    const { text, code, integer, decimal } = read(json)
    const picture = text('imagem1')
    return {
      /** 0 if the service sends none. The offer can't be opened then. */
      code: integer('codProduto'),
      /** The code with which `ProductDetailPage` shows the product at the price of this offer. */
      pplCode: code('hashPpl') || undefined,
      name: text('produto'),
      image: picture && `${Environment.imageHost}/256/${picture}`,
      /** The end of the offer as a timestamp in milliseconds. 0 if it can't be read, so that the offer counts as ended. */
      end: parseBrazilianDateTimeToMs(text('dataLimite')) || 0,
      listPrice: decimal('precoSite'),
      cashPrice: decimal('precoVendaVista') || decimal('precoVenda'),
      discount: Math.trunc(decimal('porcentagemDesconto')),
      available: integer('quantidadeDisponivel'),
    }
  },
}
