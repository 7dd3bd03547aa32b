import type { FavoriteEntry } from '#/appConfig/Data'
import { read, required } from '#/core/models/read'
import { type Answer, del, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { readOutcome, sendAndVerify, updateWholeRecord } from './outcome'

/** Adds a guest's favourites to the customer's own. */
export const addAllFavorite = async (codCliente: number, produtos: FavoriteEntry[]) =>
  readOutcome(await post(Environment.urlFavorites, '/favoritos/adicao-em-massa', { codCliente, produtos }))

export const fetchFavoritesListClient = (codCliente: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}`), answer =>
    answer.list('results', FavoritesListModel.fromMap),
  )

/** The customer's lists, each with whether the product is in it. */
export const favoritesListProduct = (codCliente: number, codProduto: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}/produto/${codProduto}`), answer =>
    answer.list('results', json => ({ ...FavoritesListModel.fromMap(json), holdsProduct: read(json).flag('naLista') })),
  )

/** Whether the product is in any list of the customer. */
export const verifyFavorite = (codCliente: number, codProduto: number) =>
  toResult(
    get(Environment.urlFavorites, path`/favoritos/cliente/${codCliente}/produto/${codProduto}`),
    answer => readOutcome(answer)?.response,
    false,
  )

/** One page of the products of a list, the first is 1. */
export const productsListFavorite = (codLista: number, page = 1, rpp = 20) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/produtos/lista/${codLista}`, { query: { rpp, page } }), answer => {
    const products = answer.list('results', FavoriteProductModel.fromJson)
    const meta = answer.read('meta')
    return products && { products, maxPages: meta.integer('totalPages'), totalProducts: meta.integer('size') }
  })

/** A list by its code alone, whoever asks. Null when the service has no such list. */
export const verifyFavoriteList = (codLista: number) =>
  toResult(
    get(Environment.urlFavorites, path`/favoritos/listas/${codLista}`),
    answer => {
      const list = answer.read().object('results', json => {
        const { flag, has } = read(json)
        return has('codLista') && { ...FavoritesListModel.fromMap(json), isPublic: flag('publico'), isActive: flag('ativo') }
      })
      return list || null
    },
    null,
  )

/** What follows the shop's address in a link to the list. */
export async function shareList(codLista: number) {
  const answer = await ignoreFailure(get(Environment.urlFavorites, path`/favoritos/listas/${codLista}/compartilhar`))
  return answer && readOutcome(answer)?.response ? answer.read('results').text('value', undefined) : undefined
}

/** With the code of the new list. */
export async function addFavoriteList(codCliente: number, nomeLista: string, publico: boolean) {
  const answer = await ignoreFailure(post(Environment.urlFavorites, '/favoritos/listas', { codCliente, nomeLista, publico }))
  const outcome = answer && readOutcome(answer)
  return outcome && { ...outcome, idList: outcome.response ? required(answer.read('results').integer('value', null)) : 0 }
}

/** Another name, or who may see it. */
export const updateFavoriteList = (codLista: number, touched: { nameList?: string; isPublic?: boolean }) =>
  updateWholeRecord({
    queue: `list ${codLista}`,
    read: async () => (await verifyFavoriteList(codLista)).value ?? undefined,
    touched,
    write: ({ nameList: nomeLista, isPublic: publico }) =>
      awaitOutcome(put(Environment.urlFavorites, path`/favoritos/listas/${codLista}`, { nomeLista, publico })),
  })

/** Whether the list is gone. */
export async function deleteFavoriteList(codLista: number) {
  const { isDone } = await sendAndVerify({
    queue: `list ${codLista}`,
    send: () => awaitOutcome(del(Environment.urlFavorites, path`/favoritos/listas/${codLista}`, undefined, { keepalive: true })),
    isApplied: async () => {
      const { value: list } = await verifyFavoriteList(codLista)
      return list === null || list?.isActive === false
    },
  })
  return isDone
}

interface Favorite extends FavoriteEntry {
  codCliente: number
  /** All lists that hold it from now on. */
  codLista: number[]
}

/** Whether these lists hold the product now, and no other. */
export async function addRemoveFavorite(favorite: Favorite) {
  const { isDone } = await sendAndVerify({
    queue: `lists ${favorite.codCliente} ${favorite.codProduto}`,
    send: () => awaitOutcome(post(Environment.urlFavorites, '/favoritos', { ...favorite, qtd: 1 })),
    isApplied: async () => {
      const { value: lists } = await favoritesListProduct(favorite.codCliente, favorite.codProduto)
      return !!lists?.length && lists.every(({ idList, holdsProduct }) => holdsProduct === favorite.codLista.includes(idList))
    },
  })
  return isDone
}

export const removeFavorite = (codItem: number) => awaitOutcome(del(Environment.urlFavorites, path`/favoritos/${codItem}`))

export const moveProductList = (codItem: number, codListaDestino: number) =>
  awaitOutcome(post(Environment.urlFavorites, '/favoritos/listas/mover-item', { codItem, codListaDestino }))

export const copyProductList = (codItem: number, codListaDestino: number) =>
  awaitOutcome(post(Environment.urlFavorites, '/favoritos/listas/copiar-item', { codItem, codListaDestino }))

/** Puts products into each of the lists. */
export const addProductsCartFavorites = (codCliente: number, codLista: number[], produtos: FavoriteEntry[]) =>
  awaitOutcome(post(Environment.urlFavorites, '/favoritos/adicao-generica', { codCliente, codLista, produtos }))

async function awaitOutcome(request: Promise<Answer>) {
  const answer = await ignoreFailure(request)
  return answer && readOutcome(answer)
}

async function ignoreFailure(request: Promise<Answer>) {
  const answer = await request.catch(() => undefined)
  return answer?.isOk ? answer : undefined
}
