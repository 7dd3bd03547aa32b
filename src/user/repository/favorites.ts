import type { FavoriteEntry } from '#/appConfig/Data'
import { read } from '#/core/models/read'
import { get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { outcomeOf } from './outcome'

export type FavoritesListModel = ReturnType<typeof FavoritesListModel.fromMap>

/** One of a customer's favourite lists. */
export const FavoritesListModel = {
  fromMap(json: unknown) {
    const { integer, text, flag } = read(json)
    return {
      idList: integer('codLista'),
      nameList: text('nomeLista'),
      public: flag('publico', true),
      defaultList: flag('listaDefault', true),
    }
  },
}

/** Adds a guest's favourites to the customer's own. */
export const addAllFavorite = async (codCliente: number, produtos: FavoriteEntry[]) =>
  outcomeOf(await post(Environment.urlFavorites, '/favoritos/adicao-em-massa', { codCliente, produtos }))

// Whatever goes wrong with a list, the answer is the same as a refusal.

export async function fetchFavoritesListClient(codCliente: number) {
  const answer = await get(Environment.urlFavorites, path`/favoritos/listas/cliente/${codCliente}`).catch(() => undefined)
  return (answer?.isOk && answer.list('results', FavoritesListModel.fromMap)) || []
}

/** The new list's code; none when there is no new list. */
export async function addFavoriteList(codCliente: number, nomeLista: string, publico: boolean) {
  const body = { codCliente, nomeLista, publico }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas', body).catch(() => undefined)
  return answer && outcomeOf(answer)?.response ? answer.read('results').integer('value', null) : null
}

/** Puts products into each of the lists. */
export async function addProductsCartFavorites(codCliente: number, codLista: number[], produtos: FavoriteEntry[]) {
  const body = { codCliente, codLista, produtos }
  const answer = await post(Environment.urlFavorites, '/favoritos/adicao-generica', body).catch(() => undefined)
  return answer && outcomeOf(answer)
}
