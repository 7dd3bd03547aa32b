import { read } from '#/core/models/read'

export type RecommendationModel = ReturnType<typeof RecommendationModel.fromJson>

/** A showcase as the recommendation service sends it: why and under which title it was chosen. Its products are still unread. */
export const RecommendationModel = {
  fromJson(json: unknown) {
    const { text, list } = read(json)
    const [display = emptyDisplay] = list('displays', parseDisplay)
    return { feature: text('feature'), title: text('title'), ...display }
  },
}

const parseDisplay = (json: unknown) => {
  const { list } = read(json)
  const [reference] = list('references', asIs)
  return { reference, products: list('recommendations', asIs) }
}
const asIs = (json: unknown) => json
const emptyDisplay = parseDisplay({})
