import { read, readList, required } from '#/core/models/read'
import type { StoredDocument } from '#/platform/documentStore'

export type PPLProductModel = ReturnType<typeof PPLProductModel.fromDocument>

/** A product of an exclusive-price hot site. */
export const PPLProductModel = {
  fromDocument(fields: unknown) {
    const { text, decimal, amount } = read(fields)
    return {
      /** Of its exclusive price, by which it is opened. */
      ppl: required(text('ppl') || null),
      title: text('titulo'),
      image: text('imagem'),
      originalPrice: amount('valorDe'),
      discountPrice: amount('valorPor'),
      order: decimal('ordem'),
    }
  },

  /** In the order that the store gives them. */
  fromDocuments: (documents: StoredDocument[]) =>
    readList(
      documents.map(({ fields }) => fields),
      PPLProductModel.fromDocument,
    ).sort((one, other) => one.order - other.order),
}
