/** The phone's shell puts its bridge into the page before any script runs. */
const capacitor = (globalThis as { Capacitor?: { isNativePlatform: () => boolean } }).Capacitor

/**
 * Whether the app runs on a phone without an own server. A page with a port comes from a developer's machine:
 * the phone then uses that server and its stand-ins, like a browser.
 */
export const isNativeApp = !!capacitor?.isNativePlatform() && !location.port
