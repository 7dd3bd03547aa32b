import type { FavoriteEntry } from '#/appConfig/Data'
import { read, required } from '#/core/models/read'
import { type Answer, del, found, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { amended, outcomeOf, settled } from './outcome'

/** Adds a guest's favourites to the customer's own. */
export const addAllFavorite = async (codCliente: number, produtos: FavoriteEntry[]) =>
  outcomeOf(await post(Environment.urlFavorites, '/favoritos/adicao-em-massa', { codCliente, produtos }))

export const fetchFavoritesListClient = (codCliente: number) =>
  found(get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}`), answer =>
    answer.list('results', FavoritesListModel.fromMap),
  )

/** The customer's lists, each with whether the product is in it. */
export const favoritesListProduct = (codCliente: number, codProduto: number) =>
  found(get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}/produto/${codProduto}`), answer =>
    answer.list('results', json => ({ ...FavoritesListModel.fromMap(json), holdsProduct: read(json).flag('naLista') })),
  )

/** Whether the product is in any list of the customer. */
export const verifyFavorite = (codCliente: number, codProduto: number) =>
  found(
    get(Environment.urlFavorites, path`/favoritos/cliente/${codCliente}/produto/${codProduto}`),
    answer => outcomeOf(answer)?.response,
    false,
  )

/** One page of the products of a list, the first is 1. */
export const productsListFavorite = (codLista: number, page = 1, rpp = 20) =>
  found(get(Environment.urlFavorites, path`/favoritos/produtos/lista/${codLista}`, { query: { rpp, page } }), answer => {
    const products = answer.list('results', FavoriteProductModel.fromJson)
    const meta = answer.read('meta')
    return products && { products, maxPages: meta.integer('totalPages'), totalProducts: meta.integer('size') }
  })

/** A list by its code alone, whoever asks. Null when the service has no such list. */
export const verifyFavoriteList = (codLista: number) =>
  found(
    get(Environment.urlFavorites, path`/favoritos/listas/${codLista}`),
    answer => {
      const list = answer.read().inner('results', json => {
        const { flag, has } = read(json)
        return has('codLista') && { ...FavoritesListModel.fromMap(json), isPublic: flag('publico'), isActive: flag('ativo') }
      })
      return list || null
    },
    null,
  )

/** What follows the shop's address in a link to the list. */
export async function shareList(codLista: number) {
  const answer = await heard(get(Environment.urlFavorites, path`/favoritos/listas/${codLista}/compartilhar`))
  return answer && outcomeOf(answer)?.response ? answer.read('results').text('value', undefined) : undefined
}

/** With the code of the new list. */
export async function addFavoriteList(codCliente: number, nomeLista: string, publico: boolean) {
  const answer = await heard(post(Environment.urlFavorites, '/favoritos/listas', { codCliente, nomeLista, publico }))
  const outcome = answer && outcomeOf(answer)
  return outcome && { ...outcome, idList: outcome.response ? required(answer.read('results').integer('value', null)) : 0 }
}

/** Another name, or who may see it. */
export const updateFavoriteList = (codLista: number, touched: { nameList?: string; isPublic?: boolean }) =>
  amended({
    of: `list ${codLista}`,
    read: async () => (await verifyFavoriteList(codLista)).value ?? undefined,
    touched,
    write: ({ nameList: nomeLista, isPublic: publico }) =>
      outcome(put(Environment.urlFavorites, path`/favoritos/listas/${codLista}`, { nomeLista, publico })),
  })

/** Whether the list is gone. */
export async function deleteFavoriteList(codLista: number) {
  const { isDone } = await settled({
    of: `list ${codLista}`,
    ask: () => outcome(del(Environment.urlFavorites, path`/favoritos/listas/${codLista}`, undefined, { isLeaving: true })),
    holds: async () => {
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
  const { isDone } = await settled({
    of: `lists ${favorite.codCliente} ${favorite.codProduto}`,
    ask: () => outcome(post(Environment.urlFavorites, '/favoritos', { ...favorite, qtd: 1 })),
    holds: async () => {
      const { value: lists } = await favoritesListProduct(favorite.codCliente, favorite.codProduto)
      return !!lists?.length && lists.every(({ idList, holdsProduct }) => holdsProduct === favorite.codLista.includes(idList))
    },
  })
  return isDone
}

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
