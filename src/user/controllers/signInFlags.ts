import { storage } from '#/platform/storage'

/** What the phone remembers of the last sign-in, for the next start of the app. The texts are the keys in local storage. */
const storageKeys = {
  /** The customer is a person, not a company. */
  isPerson: 'isPerson',
  /** The customer is an affiliate. With this, pages can show the bar for sharing links before the service has answered. */
  isAffiliate: 'isAffiliate',
  /** There are favourites on the phone that the service hasn't received yet. `FavoriteSqlite` writes the same key. */
  hasUnsentFavorites: 'areFavoritesLeft',
  /** The service lists this phone among those on which the customer is signed in. */
  isDeviceListed: 'isDeviceListed',
  /** The customer has signed out, but the service may still list this phone among those on which they are signed in. */
  mustUnregisterDevice: 'isDeviceLeft',
}

type SignInFlag = keyof typeof storageKeys

export const hasFlag = (flag: SignInFlag) => storage.get(storageKeys[flag]) === 'yes'
export const setFlag = (flag: SignInFlag, isTrue: boolean) => void storage.set(storageKeys[flag], isTrue ? 'yes' : 'no')
