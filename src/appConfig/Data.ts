import { AppConfigModel } from './AppConfigModel'
import { GenericConfigModel } from './GenericConfigModel'

export interface FavoriteEntry {
  codProduto: number
  precoTabela: number
  precoVenda: number
  precoBoleto: number
}

/** Values that many parts of the app read. Until the configurations are loaded, they consist of defaults. */
export const Data = {
  appConfig: AppConfigModel.fromJson({}),
  genericConfig: GenericConfigModel.fromJson({}),
  /** The parsed link or push message whose page must still be opened, such as `['Produto', '1001']`. Empty if there is none. */
  recoverProductId: [] as string[],
  /** The favourites of a customer who isn't signed in. The phone's database keeps them. */
  favorites: [] as FavoriteEntry[],
  /** The phone's public IP address. Null until it is loaded. */
  deviceIp: null as string | null,
}
