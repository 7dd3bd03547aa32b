import { keepUnparsed, read } from '#/core/models/read'

export type RecommendationModel = ReturnType<typeof RecommendationModel.fromJson>

/** A shelf from the recommendation service. `reference` and `products` are still unparsed JSON. */
export const RecommendationModel = {
  fromJson(json: unknown) {
    const { text, list } = read(json)
    const display = read(list('displays', keepUnparsed)[0]) // without a display, the shelf is empty
    // the product that the shelf is based on, for example one that the customer has viewed; there is at most one
    const [reference] = display.list('references', keepUnparsed)
    const products = display.list('recommendations', keepUnparsed)
    return { feature: text('feature'), title: text('title'), reference, products }
  },
}
