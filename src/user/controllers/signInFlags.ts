import { durableStorage } from '#/platform/durableStorage'

/** The keys in `durableStorage` for what the phone remembers of the last sign-in. The comments describe the stored values. */
const storageKeys = {
  /** True if the customer is a person, false for a company. */
  isPerson: 'isPerson',
  /** True if the customer is an affiliate. With this, pages can show the bar for sharing links before the service answers. */
  isAffiliate: 'isAffiliate',
  /** True if the phone has favourites that the service hasn't received. `FavoriteSqlite` writes this key too: don't rename it. */
  hasUnsentFavorites: 'areFavoritesLeft',
  /** True if this phone is on the service's list of phones on which the customer is signed in. */
  isDeviceListed: 'isDeviceListed',
  /** True if the customer has signed out on this phone, but the service may not know it yet. */
  mustUnregisterDevice: 'isDeviceLeft',
}

type SignInFlag = keyof typeof storageKeys

export const hasFlag = (flag: SignInFlag) => durableStorage.get(storageKeys[flag]) === 'yes'
export const setFlag = (flag: SignInFlag, isTrue: boolean) => durableStorage.set(storageKeys[flag], isTrue ? 'yes' : 'no')
