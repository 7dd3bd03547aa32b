import { read } from '#/core/models/read'

export type RecommendationModel = ReturnType<typeof RecommendationModel.fromJson>

/**
 * A shelf as the recommendation service sends it. `feature` is the kind of recommendation, `reference` the product that it is
 * based on. `reference` and `products` are still unparsed.
 */
export const RecommendationModel = {
  fromJson(json: unknown) {
    const { text, list } = read(json)
    const [display = emptyDisplay] = list('displays', parseReferenceAndProducts)
    return { feature: text('feature'), title: text('title'), ...display }
  },
}

const parseReferenceAndProducts = (json: unknown) => {
  const { list } = read(json)
  const [reference] = list('references', keepUnparsed)
  return { reference, products: list('recommendations', keepUnparsed) }
}
const keepUnparsed = (json: unknown) => json
const emptyDisplay = parseReferenceAndProducts({})
