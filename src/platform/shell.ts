/** The bridge to the phone. The native shell adds it to the page before any script runs. In a browser it is undefined. */
const capacitor = (globalThis as { Capacitor?: { isNativePlatform: () => boolean } }).Capacitor

/**
 * True in the installed app, which has no server of its own. A page whose address has a port comes from a developer's
 * machine: there the app uses that machine's server and its stand-in services, as it does in a browser.
 */
export const isNativeApp = !!capacitor?.isNativePlatform() && !location.port
