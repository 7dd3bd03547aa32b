import { AppConfigModel } from './AppConfigModel'
import { GenericConfigModel } from './GenericConfigModel'

export interface FavoriteEntry {
  codProduto: number
  precoTabela: number
  precoVenda: number
  precoBoleto: number
}

/** What the whole app reads at any time. The configurations hold their defaults until the services answer. */
export const Data = {
  appConfig: AppConfigModel.fromJson({}),
  genericConfig: GenericConfigModel.fromJson({}),
  /** The pending record of an opened link: its kind, then its items. */
  recoverProductId: [] as string[],
  /** A guest's favourites, as the local database holds them. */
  favorites: [] as FavoriteEntry[],
  /** This phone's public address; null until it is known. */
  deviceIp: null as string | null,
}
