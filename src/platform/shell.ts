/** The bridge to the phone. The native shell adds it to the page before any script runs. In a browser it is undefined. */
const capacitor = (globalThis as { Capacitor?: { isNativePlatform: () => boolean } }).Capacitor

/**
 * True in the installed app, which has its files on the phone. False if a server has sent them: in a browser, and in an app under
 * development, whose address has a port. That server then also passes the app's requests on to the services.
 */
export const isNativeApp = !!capacitor?.isNativePlatform() && !location.port
