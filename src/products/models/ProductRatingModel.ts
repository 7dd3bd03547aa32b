import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type ProductRatingModel = ReturnType<typeof ProductRatingModel.fromJson>

export const ProductRatingModel = {
  fromJson(json: unknown) {
    const { decimal, text } = read(json)
    return {
      title: text('titulo') || text('tituloVideo'),
      /** The number of stars, from 1 to 5. */
      nota: decimal('nota'),
      avaliacao: text('avaliacao'),
      urlVideo: toWebAddress(text('urlVideo')),
      thumbnailUrl: toHttpsPictureUrl(text('thumbnailUrl')),
      nomeAvaliador: text('nomeAvaliador'),
      cidade: text('cidade'),
      uf: text('uf'),
    }
  },
}

/** T: all ratings of a product. V: only those with a video. */
export type RatingFilter = 'T' | 'V'

/**
 * Returns an empty text unless the link starts with "http://" or "https://". Customers write these links, and a tap on a link
 * with "javascript:" would run its code.
 */
const toWebAddress = (text: string) => (/^https?:\/\//i.test(text) ? text : '')
