import { read } from '#/core/models/read'
import { type Answer, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ProductRatingModel, type RatingFilter } from '#/products/models/ProductRatingModel'
import { PurchasedProductModel } from '#/products/models/PurchasedProductModel'
import { ReviewModel } from '#/products/models/ReviewModel'
import { ask } from './catalogue'

/** One page of what customers say about a product; none when it can't be had. The first page is 1. */
export async function getProductRatings(productId: number, filter: RatingFilter, page: number, size: number) {
  const answer = await ask(path`/produto/${productId}/avaliacao?rpp=${size}&page=${page}&filtro=${filter}`).catch(() => undefined)
  return answer && { totalPages: totalPages(answer), results: answer.list('results', ProductRatingModel.fromJson) ?? [] }
}

/** One page of ten products that the customer bought, or the one asked for; none when it can't be had. */
export async function getMyRatings(clientId: number, page: number, productId?: number) {
  const query = { rpp: 10, page, codproduto: productId }
  const answer = await ask(path`/avaliacao/cliente/${clientId}`, query).catch(() => undefined)
  return answer && { totalPages: totalPages(answer), results: answer.list('results', PurchasedProductModel.fromJson) ?? [] }
}

const totalPages = (answer: Answer) => answer.read('meta').integer('totalpages')

export interface NewReview {
  codProduto: number
  codCliente: string
  nota: number
  avaliacao: string
  titulo: string
  urlVideo: string
}

export interface ChangedReview {
  codCliente: number
  avaliacao: string
  titulo: string
  urlVideo: string | null
}

export async function insertRating(review: NewReview) {
  return outcome(await post(Environment.urlProduct, '/avaliacao', review))
}

export async function updateRating(review: ChangedReview, reviewId: number) {
  return outcome(await put(Environment.urlProduct, path`/avaliacao/${reviewId}`, review))
}

/** The stored review, or what the store has against it: in one message, or in one for each field. */
function outcome(answer: Answer) {
  if (!answer.isOk) return
  const { flag, text, inner, has, list } = answer.read('results')
  return {
    review: flag('response') ? inner('value', ReviewModel.fromJson) : undefined,
    isAccepted: flag('response'),
    message: text('message'),
    validations: has('validacoes') ? list('validacoes', validation) : undefined,
  }
}

function validation(json: unknown) {
  const { text } = read(json)
  return { campo: text('campo'), mensagem: text('mensagem') }
}

/** Whether the link leads to a video. */
export async function verifyYoutubeVideo(link: string) {
  const answer = await get(Environment.urlProduct, '/video', { query: { url: link } })
  return answer.isOk && answer.read().has('results')
}
