import { isNativeApp } from './shell'

/**
 * The address of the promotion's page. The app's own server takes that page from the store's site, hides the site's header and
 * footer, and adds a script that tells the app which links are tapped.
 *
 * Undefined in the installed app, which opens the page in the browser instead. Otherwise the page, which isn't part of the app,
 * could use the phone's plugins.
 */
export const promotionAddress = isNativeApp ? undefined : '/services/promotion'
