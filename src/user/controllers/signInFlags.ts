import { storage } from '#/platform/storage'

/** What the phone remembers of the last sign-in, for the next start of the app. */
type SignInFlag =
  /** The customer is a person, not a company. */
  | 'isPerson'
  /** The customer is an affiliate. With this, pages can show the bar for sharing links before the service has answered. */
  | 'isAffiliate'
  /** There are favourites on the phone that the service hasn't received yet. */
  | 'areFavoritesLeft'
  /** The service has this phone on the list of the customer's sign-ins. */
  | 'isDeviceListed'
  /** The service may still have this phone on the list of a customer who has signed out. */
  | 'isDeviceLeft'

export const hasFlag = (flag: SignInFlag) => storage.get(flag) === 'yes'
export const setFlag = (flag: SignInFlag, isTrue: boolean) => void storage.set(flag, isTrue ? 'yes' : 'no')
