import { read } from '#/core/models/read'
import type { StoredDocument } from '#/platform/documentStore'

export type LiveOfferModel = ReturnType<typeof LiveOfferModel.fromDocument>

/** A product that a live sale offers: its prices show while it is on. */
export const LiveOfferModel = {
  fromDocument({ id, fields }: StoredDocument) {
    const { text, code, flag, decimal } = read(fields)
    return {
      id,
      order: decimal('ordem'),
      image: text('imagem'),
      title: text('title'),
      subTitle: text('subTitle'),
      reference: code('referencia').trim(),
      isActive: flag('ativo'),
      hasEnded: flag('encerrado'),
      priceBefore: text('valor_de'),
      price: text('valor_por'),
      /** "000" stands for nobody. */
      partner: text('afiliado'),
      ppl: text('ppl'),
    }
  },
}
