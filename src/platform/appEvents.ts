import { isNativeApp } from './shell'

/** Calls the listener with each link that opens the installed app, including the one that started it. */
export async function listenToAppLinks(listener: (link: string) => void) {
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => listener(url))
}

/**
 * Calls the listener when Android's back key is pressed. If it returns false, nothing was left to close: the app is minimized.
 */
export async function listenToBackKey(listener: () => boolean) {
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', () => {
    const hasGoneBack = listener()
    if (!hasGoneBack) void App.minimizeApp()
  })
}
