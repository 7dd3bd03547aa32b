import { isNativeApp } from './shell'

/**
 * The page of the promotion. The app's own server takes it from the store's site, and adds a script that reports tapped links.
 * Undefined in the installed app, where a foreign page could use the phone's plugins: it opens in the browser instead.
 */
export const promotionAddress = isNativeApp ? undefined : '/services/promotion'
