import { storage } from '#/platform/storage'

/** What is worth knowing of the last sign-in when the app starts anew. */
type SignInFlag =
  /** Their kind, before their record is there. */
  | 'isPerson'
  /** They share the shop's links: the place for that stands before their consents are read. */
  | 'isAffiliate'
  /** The phone has hearts that the service still lacks. */
  | 'areFavoritesLeft'
  /** The service has this phone on the customer's list. */
  | 'isDeviceListed'
  /** It may still have it on the list of whoever has signed out. */
  | 'isDeviceLeft'

export const hasFlag = (flag: SignInFlag) => storage.get(flag) === 'yes'
export const setFlag = (flag: SignInFlag, isTrue: boolean) => void storage.set(flag, isTrue ? 'yes' : 'no')
