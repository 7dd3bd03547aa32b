import { isNativeApp } from './shell'

/** Calls the listener with each link that opens the installed app, including the one that started it. */
export async function listenToAppLinks(listener: (link: string) => void) {
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => listener(url))
}

/** Calls the handler when Android's back key is pressed. */
export async function listenToBackKey(handleBackKey: (minimizeApp: () => void) => void) {
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', () => handleBackKey(() => void App.minimizeApp()))
}
