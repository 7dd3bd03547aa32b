import { read } from '#/core/models/read'

export type ProductRatingModel = ReturnType<typeof ProductRatingModel.fromJson>

/** What one customer says about a product, in words or in a video. */
export const ProductRatingModel = {
  fromJson(json: unknown) {
    const { decimal, text } = read(json)
    return {
      title: text('titulo') || text('tituloVideo'),
      /** Stars, 1 to 5. */
      nota: decimal('nota'),
      avaliacao: text('avaliacao'),
      urlVideo: toWebAddress(text('urlVideo')),
      thumbnailUrl: text('thumbnailUrl'),
      nomeAvaliador: text('nomeAvaliador'),
      cidade: text('cidade'),
      uf: text('uf').trim(),
    }
  },
}

/** All that customers say of a product, or only their videos. */
export type RatingFilter = 'T' | 'V'

/** Customers write it: nothing but the web may be opened from it. */
const toWebAddress = (text: string) => (/^https?:\/\//i.test(text) ? text : '')
