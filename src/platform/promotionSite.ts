import { isNativeApp } from './shell'

/**
 * The address of the promotion's page. The app's own server loads the page from the store's site, and adds a script that reports
 * tapped links. Undefined in the installed app, where a foreign page could use the phone's plugins: the browser opens it instead.
 */
export const promotionAddress = isNativeApp ? undefined : '/services/promotion'
