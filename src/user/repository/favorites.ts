import type { FavoriteEntry } from '#/appConfig/Data'
import { read } from '#/core/models/read'
import { type Answer, del, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { ignoreEmptyList, isRemoved, readOutcome, saveTouchedFields, sendAndVerify } from './outcome'

const ignoreError = () => undefined

/** Adds the favourites that the customer has chosen before signing in. Returns true if the service has done so. */
export async function addAllFavorite(codCliente: number, produtos: FavoriteEntry[]) {
  const answer = await post(Environment.urlFavorites, '/favoritos/adicao-em-massa', { codCliente, produtos })
  return answer.isSuccess
}

export const fetchFavoritesListClient = (codCliente: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}`), answer =>
    answer.parseList('results', FavoritesListModel.fromMap),
  )

/** Returns the customer's lists, each with `holdsProduct`: true if the list contains the product. */
export const favoritesListProduct = (codCliente: number, codProduto: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}/produto/${codProduto}`), answer =>
    answer.parseList('results', json => {
      const holdsProduct = read(json).flag('naLista')
      return { ...FavoritesListModel.fromMap(json), holdsProduct }
    }),
  )

/** Finds out whether any list of the customer contains the product. */
export const verifyFavorite = (codCliente: number, codProduto: number) =>
  toResult(
    get(Environment.urlFavorites, path`/favoritos/cliente/${codCliente}/produto/${codProduto}`),
    // here, `isAccepted` says whether a list contains the product
    answer => readOutcome(answer)?.isAccepted,
    // the result if the service answers with "not found" (404): no list contains the product
    false,
  )

export function productsListFavorite(codLista: number, page = 1, pageSize = 20) {
  const request = get(Environment.urlFavorites, path`/favoritos/produtos/lista/${codLista}`, { query: { rpp: pageSize, page } })
  return toResult(request, answer => {
    const products = answer.parseList('results', FavoriteProductModel.fromJson)
    if (!products) return undefined // the answer can't be read
    const { integer } = answer.read('meta')
    return { products, maxPages: integer('totalPages'), totalProducts: integer('size') }
  })
}

/** Loads a list, which may be another customer's. `value` is null if there is no such list. */
export function verifyFavoriteList(codLista: number) {
  const noSuchList = null
  return toResult(
    get(Environment.urlFavorites, path`/favoritos/listas/${codLista}`),
    answer => answer.read().object('results', parseSharedList) ?? noSuchList,
    noSuchList, // the result if the service answers with "not found" (404)
  )
}

function parseSharedList(json: unknown) {
  const { flag, has } = read(json)
  if (!has('codLista')) return undefined
  // without the field `publico`, the list is private, but `fromMap` would take it for public
  return { ...FavoritesListModel.fromMap(json), public: flag('publico'), isActive: flag('ativo') }
}

/** Returns the path of the link to a list. The caller adds the store's web address. Empty if the list can't be shared. */
export async function shareList(codLista: number) {
  const answer = await get(Environment.urlFavorites, path`/favoritos/listas/${codLista}/compartilhar`).catch(ignoreError)
  const isShared = answer && readOutcome(answer)?.isAccepted
  return isShared ? answer.read('results').text('value') : '' // for example "lista/12"
}

/** Creates a list. Returns undefined if the answer is lost or unclear: the list may exist all the same. */
export async function addFavoriteList(codCliente: number, nomeLista: string, publico: boolean) {
  const body = { codCliente, nomeLista, publico }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas', body).catch(ignoreError)
  const outcome = answer && readOutcome(answer)
  if (!outcome) return undefined // the list may have been created, so the caller has to look for it
  if (!outcome.isAccepted) return { ...outcome, idList: 0 } // a refused list has no code
  const idList = answer.read('results').integer('value', null)
  return idList === null ? undefined : { ...outcome, idList } // without the code, the caller has to look for the list, too
}

export const updateFavoriteList = (codLista: number, touched: { nameList?: string; isPublic?: boolean }) =>
  saveTouchedFields({
    queue: `list ${codLista}`,
    read: async () => {
      const { value: list } = await verifyFavoriteList(codLista)
      return list ? { nameList: list.nameList, isPublic: list.public } : undefined
    },
    touched,
    write: ({ nameList: nomeLista, isPublic: publico }) =>
      awaitOutcome(put(Environment.urlFavorites, path`/favoritos/listas/${codLista}`, { nomeLista, publico })),
  })

export async function deleteFavoriteList(codLista: number, codCliente: number, { hasOtherLists }: { hasOtherLists: boolean }) {
  const { isDone } = await sendAndVerify({
    queue: `list ${codLista}`,
    // with `keepalive`, the list is deleted even if the customer closes the window at once
    send: () => del(Environment.urlFavorites, path`/favoritos/listas/${codLista}`, { keepalive: true }).then(readOutcome),
    isApplied: ({ isError }) => isListDeleted(codLista, codCliente, { isError, hasOtherLists }),
  })
  return isDone
}

interface Circumstances {
  /** True if the answer to the deletion was an error or unclear. */
  isError: boolean
  hasOtherLists: boolean
}

async function isListDeleted(codLista: number, codCliente: number, { isError, hasOtherLists }: Circumstances) {
  const { value: list } = await verifyFavoriteList(codLista)
  if (list) return !list.isActive // the service may keep a deleted list as an inactive one
  const lists = await fetchFavoritesListClient(codCliente)
  // "Not found" may come from a gateway while the service is down. The customer's other lists then can't be loaded either.
  const areOthersMissing = hasOtherLists && !lists.value?.length
  return areOthersMissing ? undefined : isRemoved(lists, ({ idList }) => idList !== codLista, { isError })
}

interface Favorite extends FavoriteEntry {
  codCliente: number
  codLista: number[]
}

/** Puts the product into the lists `codLista` and removes it from all others. Returns true if that was done. */
export async function addRemoveFavorite(favorite: Favorite) {
  const { codCliente, codProduto } = favorite
  const { isDone } = await sendAndVerify({
    queue: `lists ${codCliente} ${codProduto}`,
    send: () => awaitOutcome(post(Environment.urlFavorites, '/favoritos', { ...favorite, qtd: 1 })),
    isApplied: () => areChosenListsSaved(favorite),
  })
  return isDone
}

async function areChosenListsSaved({ codCliente, codProduto, codLista: chosenLists }: Favorite) {
  const { value: lists } = await favoritesListProduct(codCliente, codProduto)
  return ignoreEmptyList(lists)?.every(({ idList, holdsProduct }) => {
    const isChosen = chosenLists.includes(idList)
    return holdsProduct === isChosen
  })
}

export const removeFavorite = (codItem: number) => awaitOutcome(del(Environment.urlFavorites, path`/favoritos/${codItem}`))

export const moveProductList = (codItem: number, codListaDestino: number) =>
  awaitOutcome(post(Environment.urlFavorites, '/favoritos/listas/mover-item', { codItem, codListaDestino }))

export const copyProductList = (codItem: number, codListaDestino: number) =>
  awaitOutcome(post(Environment.urlFavorites, '/favoritos/listas/copiar-item', { codItem, codListaDestino }))

export const addProductsCartFavorites = (codCliente: number, codLista: number[], produtos: FavoriteEntry[]) =>
  awaitOutcome(post(Environment.urlFavorites, '/favoritos/adicao-generica', { codCliente, codLista, produtos }))

const awaitOutcome = (request: Promise<Answer>) => request.then(readOutcome).catch(ignoreError)
