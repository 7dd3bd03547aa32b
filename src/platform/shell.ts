/** The bridge to the phone. The native shell adds it to the page before any script runs. In a browser it is undefined. */
const capacitor = (globalThis as { Capacitor?: { isNativePlatform: () => boolean } }).Capacitor

/**
 * True in the installed app. False in a browser, and in an app that was loaded from a developer's machine (the address then has
 * a port): in both, requests go through the app's own server.
 */
export const isNativeApp = !!capacitor?.isNativePlatform() && !location.port
