import { isAndroid } from '#/core/settings'
import { isNativeApp } from './shell'

/**
 * Makes the buttons of Android's navigation bar readable in the light and the dark theme. They lie over the bottom of the page.
 * The status bar at the top always lies over a strong colour, so its style is fixed in `capacitor.config.json`.
 */
export async function styleNavigationBar(isDark: boolean) {
  if (!isNativeApp || !isAndroid) return
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core')
  await SystemBars.setStyle({ bar: SystemBarType.NavigationBar, style: isDark ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
}
