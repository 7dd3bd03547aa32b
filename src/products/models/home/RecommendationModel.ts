import { read } from '#/core/models/read'

export type RecommendationModel = ReturnType<typeof RecommendationModel.fromJson>

/** A showcase as the recommendation service sends it: why and under which title it was chosen. Its products are still unread. */
export const RecommendationModel = {
  fromJson(json: unknown) {
    const { text, list } = read(json)
    const [display = noProducts] = list('displays', products)
    return { feature: text('feature'), title: text('title'), ...display }
  },
}

const products = (json: unknown) => {
  const { list } = read(json)
  const [reference] = list('references', same)
  return { reference, products: list('recommendations', same) }
}
const same = (json: unknown) => json
const noProducts = products({})
