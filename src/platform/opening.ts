import { isNativeApp } from './shell'

/** Every link that the phone opens the app with, also the one that started it. */
export async function onLink(listener: (link: string) => void) {
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => listener(url))
}

/** Android's back key. Where the listener finds nothing to close the app is put away. */
export async function onBackKey(listener: () => boolean) {
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', () => void (listener() || App.minimizeApp()))
}
