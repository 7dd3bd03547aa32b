import type { FavoriteEntry } from '#/appConfig/Data'
import { read } from '#/core/models/read'
import { type Answer, del, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { outcomeOf } from './outcome'

/** Adds a guest's favourites to the customer's own. */
export const addAllFavorite = async (codCliente: number, produtos: FavoriteEntry[]) =>
  outcomeOf(await post(Environment.urlFavorites, '/favoritos/adicao-em-massa', { codCliente, produtos }))

// Whatever goes wrong with a list, none of these fails: without an answer they give none.

export async function fetchFavoritesListClient(codCliente: number) {
  const answer = await heard(get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}`))
  return answer?.list('results', FavoritesListModel.fromMap)
}

/** The customer's lists, each with whether the product is in it. */
export async function favoritesListProduct(codCliente: number, codProduto: number) {
  const answer = await heard(get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}/produto/${codProduto}`))
  return answer?.list('results', json => ({ ...FavoritesListModel.fromMap(json), holdsProduct: read(json).flag('naLista') }))
}

/** Whether the product is in any list of the customer. */
export async function verifyFavorite(codCliente: number, codProduto: number) {
  const answer = await heard(get(Environment.urlFavorites, path`/favoritos/cliente/${codCliente}/produto/${codProduto}`))
  return answer && outcomeOf(answer)?.response
}

/** One page of the products of a list, the first is 1. */
export async function productsListFavorite(codLista: number, page = 1, rpp = 20) {
  const query = { rpp, page }
  const answer = await heard(get(Environment.urlFavorites, path`/favoritos/produtos/lista/${codLista}`, { query }))
  const products = answer?.list('results', FavoriteProductModel.fromJson)
  if (!answer || !products) return
  const meta = answer.read().inner('meta', read) ?? read({})
  return { products, maxPages: meta.integer('totalPages'), totalProducts: meta.integer('size') }
}

/** A list by its code alone, whoever asks. Null when the service has no such list. */
export async function verifyFavoriteList(codLista: number) {
  const answer = await get(Environment.urlFavorites, path`/favoritos/listas/${codLista}`).catch(() => undefined)
  if (!answer || answer.status >= 500 || (answer.isOk && answer.json === undefined)) return
  const list = answer.read().inner('results', json => {
    const { flag, has } = read(json)
    return has('codLista') && { ...FavoritesListModel.fromMap(json), isPublic: flag('publico'), isActive: flag('ativo') }
  })
  return (answer.isOk && list) || null
}

/** What follows the shop's address in a link to the list. */
export async function shareList(codLista: number) {
  const answer = await heard(get(Environment.urlFavorites, path`/favoritos/listas/${codLista}/compartilhar`))
  return answer && outcomeOf(answer)?.response ? answer.read('results').text('value', undefined) : undefined
}

/** The new list's code; null when the service refuses. */
export async function addFavoriteList(codCliente: number, nomeLista: string, publico: boolean) {
  const answer = await heard(post(Environment.urlFavorites, '/favoritos/listas', { codCliente, nomeLista, publico }))
  const outcome = answer && outcomeOf(answer)
  return outcome && (outcome.response ? answer.read('results').integer('value', null) : null)
}

/** Whether the list is called so now. The service may answer with a word alone. */
export async function updateFavoriteList(codLista: number, nomeLista: string, publico: boolean) {
  const answer = await heard(put(Environment.urlFavorites, path`/favoritos/listas/${codLista}`, { nomeLista, publico }))
  return !!answer?.read().inner('results', json => Object.keys(json as object).length && read(json).flag('response', true))
}

/** Whether the list is gone. */
export async function deleteFavoriteList(codLista: number) {
  const request = del(Environment.urlFavorites, path`/favoritos/listas/${codLista}`, undefined, { isLeaving: true })
  return !!(await outcome(request))?.response
}

interface Favorite extends FavoriteEntry {
  codCliente: number
  /** All lists that hold it from now on. */
  codLista: number[]
}

export const addRemoveFavorite = (favorite: Favorite) =>
  outcome(post(Environment.urlFavorites, '/favoritos', { ...favorite, qtd: 1 }))

export const removeFavorite = (codItem: number) => outcome(del(Environment.urlFavorites, path`/favoritos/${codItem}`))

export const moveProductList = (codItem: number, codListaDestino: number) =>
  outcome(post(Environment.urlFavorites, '/favoritos/listas/mover-item', { codItem, codListaDestino }))

export const copyProductList = (codItem: number, codListaDestino: number) =>
  outcome(post(Environment.urlFavorites, '/favoritos/listas/copiar-item', { codItem, codListaDestino }))

/** Puts products into each of the lists. */
export const addProductsCartFavorites = (codCliente: number, codLista: number[], produtos: FavoriteEntry[]) =>
  outcome(post(Environment.urlFavorites, '/favoritos/adicao-generica', { codCliente, codLista, produtos }))

async function outcome(request: Promise<Answer>) {
  const answer = await heard(request)
  return answer && outcomeOf(answer)
}

async function heard(request: Promise<Answer>) {
  const answer = await request.catch(() => undefined)
  return answer?.isOk ? answer : undefined
}
