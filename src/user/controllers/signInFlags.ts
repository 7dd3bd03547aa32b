import { storage } from '#/platform/storage'

/** What the phone remembers of the last sign-in, for the next start of the app. The texts are the keys in local storage. */
const storageKeys = {
  /** True if the customer is a person, false for a company. */
  isPerson: 'isPerson',
  /** True if the customer is an affiliate. With this, pages can show the bar for sharing links before the service answers. */
  isAffiliate: 'isAffiliate',
  /** True if the phone has favourites that the service hasn't received yet. `FavoriteSqlite` writes the same key. */
  hasUnsentFavorites: 'areFavoritesLeft',
  /** True if this phone is on the service's list of phones on which the customer is signed in. */
  isDeviceListed: 'isDeviceListed',
  /** True if the customer has signed out, but this phone may still be on that list. */
  mustUnregisterDevice: 'isDeviceLeft',
}

type SignInFlag = keyof typeof storageKeys

export const hasFlag = (flag: SignInFlag) => storage.get(storageKeys[flag]) === 'yes'
export const setFlag = (flag: SignInFlag, isTrue: boolean) => void storage.set(storageKeys[flag], isTrue ? 'yes' : 'no')
