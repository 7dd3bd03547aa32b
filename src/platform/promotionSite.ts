import { isNativeApp } from './shell'

/**
 * The promotion's page, as the app's own server hands it on: without the site's frame, and telling which links are tapped.
 * None on a phone, where a foreign page in a frame could reach the shell: there the browser shows it.
 */
export const promotionAddress = isNativeApp ? undefined : '/services/promotion'
