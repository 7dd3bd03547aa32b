import { parseClockTime } from '#/core/functions/dates'
import { read } from '#/core/models/read'
import { Environment } from '#/core/settings'

export type ProductOutletModel = ReturnType<typeof ProductOutletModel.fromJson>

/** A product at a price that holds for some days only. */
export const ProductOutletModel = {
  fromJson(json: unknown) {
    const { text, code, integer, decimal } = read(json)
    const picture = text('imagem1')
    return {
      /** 0 for an offer that can't be opened. */
      code: integer('codProduto'),
      /** Of its exclusive price. */
      pplCode: code('hashPpl') || undefined,
      name: text('produto'),
      image: picture && `${Environment.imageHost}/256/${picture}`,
      /** In milliseconds; an offer without a readable end is over. */
      end: parseClockTime(text('dataLimite')) || 0,
      listPrice: decimal('precoSite'),
      cashPrice: decimal('precoVendaVista') || decimal('precoVenda'),
      /** Whole per cent. */
      discount: Math.trunc(decimal('porcentagemDesconto')),
      available: integer('quantidadeDisponivel'),
    }
  },
}
