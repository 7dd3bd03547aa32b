import { read } from '#/core/models/read'
import { type Answer, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ProductRatingModel, type RatingFilter } from '#/products/models/ProductRatingModel'
import { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import { type ReviewDraft, ReviewModel } from '#/products/models/ReviewModel'

/** The first page is 1. */
export const getProductRatings = (productId: number, filter: RatingFilter, page: number, size: number) =>
  toResult(
    get(Environment.urlProduct, path`/produto/${productId}/avaliacao?rpp=${size}&page=${page}&filtro=${filter}`),
    createPageParser(ProductRatingModel.fromJson),
  )

/** Returns a page of ten purchased products, with the customer's own reviews. With `productId`, only that product. */
export const getMyRatings = (clientId: number, { page, productId }: { page: number; productId?: number }) =>
  toResult(
    get(Environment.urlProduct, path`/avaliacao/cliente/${clientId}`, { query: { rpp: 10, page, codproduto: productId } }),
    createPageParser(PurchasedProductModel.fromJson),
  )

const createPageParser =
  <T>(fromJson: (json: unknown) => T) =>
  (answer: Answer) => ({
    totalPages: answer.read('meta').integer('totalpages'),
    results: answer.parseList('results', fromJson) ?? [],
  })

export async function insertRating(productId: number, clientId: number, { stars, title, text, video }: ReviewDraft) {
  const codCliente = String(clientId) // for a new review, the service expects a text
  const body = { codProduto: productId, codCliente, nota: stars, titulo: title, avaliacao: text, urlVideo: video }
  return parseReviewAnswer(await post(Environment.urlProduct, '/avaliacao', body))
}

/** Changes a saved review, except its stars, which can't be changed. Without a video, the service expects null. */
export async function updateRating(reviewId: number, clientId: number, { title, text, video }: ReviewDraft) {
  const body = { codCliente: clientId, titulo: title, avaliacao: text, urlVideo: video || null }
  return parseReviewAnswer(await put(Environment.urlProduct, path`/avaliacao/${reviewId}`, body))
}

/** Returns the saved review, or the store's reasons for refusing it. Returns undefined if the request has failed. */
function parseReviewAnswer(answer: Answer) {
  if (!answer.isOk) return // the request has failed
  const { flag, text, object, list } = answer.read('results')
  const isAccepted = flag('response')
  return {
    review: isAccepted ? object('value', ReviewModel.fromJson) : undefined,
    message: text('message'),
    validations: list('validacoes', parseFieldError),
  }
}

function parseFieldError(json: unknown) {
  const { text } = read(json)
  return { campo: text('campo'), mensagem: text('mensagem') }
}

/** Returns whether the link leads to a video that exists. */
export async function verifyYoutubeVideo(link: string) {
  const answer = await get(Environment.urlProduct, '/video', { query: { url: link } })
  return answer.isOk && answer.read().has('results')
}
