import type { FavoriteEntry } from '#/appConfig/Data'
import { post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { outcomeOf } from './outcome'

/** Adds a guest's favourites to the customer's own. */
export const addAllFavorite = async (codCliente: number, produtos: FavoriteEntry[]) =>
  outcomeOf(await post(Environment.urlFavorites, '/favoritos/adicao-em-massa', { codCliente, produtos }))
