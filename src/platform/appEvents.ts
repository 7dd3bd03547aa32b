import { isNativeApp } from './shell'

/** Calls the listener with each link that opens the installed app, including the one that started it. */
export async function listenToAppLinks(listener: (link: string) => void) {
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', ({ url }) => listener(url))
}

/** Calls the handler when the customer presses Android's back key, or swipes from the left edge of an iPhone. */
export async function listenToBackKey(handleBackKey: (minimizeApp: () => void) => void) {
  // `SceneDelegate.swift` sends this event. An iPhone app can't minimize itself, so the swipe does nothing on the home.
  addEventListener('backswipe', () => handleBackKey(() => {}))
  if (!isNativeApp) return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', () => handleBackKey(() => void App.minimizeApp()))
}
