import { AppConfigModel } from './AppConfigModel'
import { GenericConfigModel } from './GenericConfigModel'

export interface FavoriteEntry {
  codProduto: number
  precoTabela: number
  precoVenda: number
  precoBoleto: number
}

/** Values that the whole app reads. The configurations have their defaults until they are loaded. */
export const Data = {
  appConfig: AppConfigModel.fromJson({}),
  genericConfig: GenericConfigModel.fromJson({}),
  /** The link or push message that is still to be opened, as a record: its kind, then its items. See `parseLink`. */
  recoverProductId: [] as string[],
  /** A guest's favourites, from the phone's database. */
  favorites: [] as FavoriteEntry[],
  /** The phone's public IP address. Null until it is loaded. */
  deviceIp: null as string | null,
}
