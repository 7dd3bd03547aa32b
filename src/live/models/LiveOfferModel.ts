import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'
import type { StoredDocument } from '#/platform/documentStore'

export type LiveOfferModel = ReturnType<typeof LiveOfferModel.fromDocument>

/** A product in a live sale. The page shows its prices only while the offer is active. */
export const LiveOfferModel = {
  fromDocument({ id, fields }: StoredDocument) {
    const { text, code, flag, decimal } = read(fields)
    const partner = text('afiliado')
    return {
      id,
      order: decimal('ordem'),
      image: toHttpsPictureUrl(text('imagem')),
      title: text('title'),
      subTitle: text('subTitle'),
      reference: code('referencia'), // the product's reference number
      isActive: flag('ativo'),
      hasEnded: flag('encerrado'),
      priceBefore: text('valor_de'),
      price: text('valor_por'),
      /** The code of the partner who gets credit for a purchase of this offer. Empty if there is none. */
      partner: partner === '000' ? '' : partner,
      ppl: text('ppl'), // the code of the offer's exclusive price
    }
  },
}
