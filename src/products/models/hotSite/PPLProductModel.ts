import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read, readUsableEntries } from '#/core/models/read'
import type { StoredDocument } from '#/platform/documentStore'

export type PPLProductModel = ReturnType<typeof PPLProductModel.fromDocument>

/** A product on a hot site. That is a page with all products that have an exclusive price in one campaign. */
export const PPLProductModel = {
  fromDocument(fields: unknown) {
    const { requiredCode, text, decimal, amount } = read(fields)
    return {
      /** The code of the exclusive price. The product's page needs it to load the product at that price. */
      ppl: requiredCode('ppl'),
      title: text('titulo'),
      image: toHttpsPictureUrl(text('imagem')),
      originalPrice: amount('valorDe'),
      discountPrice: amount('valorPor'),
      order: decimal('ordem'),
    }
  },

  /** Returns the products, sorted as the shop has arranged them. */
  fromDocuments: (documents: StoredDocument[]) =>
    readUsableEntries(
      documents.map(({ fields }) => fields),
      PPLProductModel.fromDocument,
    ).sort((a, b) => a.order - b.order),
}
