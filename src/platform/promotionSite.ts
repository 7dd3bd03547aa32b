import { isNativeApp } from './shell'

/**
 * The address of the promotion's page. The app's own server loads the page from the store's site, and adds a script that tells
 * the app which links are tapped. Undefined in the installed app, which opens the page in the browser: inside the app, a foreign
 * page could use the phone's plugins.
 */
export const promotionAddress = isNativeApp ? undefined : '/services/promotion'
