import { read } from '#/core/models/read'

export type RecommendationModel = ReturnType<typeof RecommendationModel.fromJson>

/** A recommended shelf. It is based on the product `reference`, which is unparsed like the `products`. */
export const RecommendationModel = {
  fromJson(json: unknown) {
    const { text, list } = read(json)
    const [display = read({})] = list('displays', read)
    const [reference] = display.list('references', keepUnparsed)
    const products = display.list('recommendations', keepUnparsed)
    return { feature: text('feature'), title: text('title'), reference, products }
  },
}

const keepUnparsed = (json: unknown) => json
