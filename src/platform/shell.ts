/** The bridge to the phone. The native shell adds it to the page before any script runs. In a browser it is undefined. */
const capacitor = (globalThis as { Capacitor?: { isNativePlatform: () => boolean } }).Capacitor

/**
 * True in the installed app, which has no server of its own. But false if the app was loaded from a developer's machine (the
 * address then has a port), because it then uses that machine's server, as a browser does.
 */
export const isNativeApp = !!capacitor?.isNativePlatform() && !location.port
