import { read } from '#/core/models/read'

export type RecommendationModel = ReturnType<typeof RecommendationModel.fromJson>

/** A recommended shelf, based on the product `reference`. `reference` and `products` are still unparsed JSON. */
export const RecommendationModel = {
  fromJson(json: unknown) {
    const { text, list } = read(json)
    const [firstDisplay] = list('displays', read)
    // without a display, the shelf is empty
    const display = firstDisplay ?? read({})
    const [reference] = display.list('references', keepUnparsed)
    const products = display.list('recommendations', keepUnparsed)
    return { feature: text('feature'), title: text('title'), reference, products }
  },
}

const keepUnparsed = (json: unknown) => json
