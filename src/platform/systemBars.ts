import { isAndroid } from '#/core/settings'
import { isNativeApp } from './shell'

/**
 * Adapts Android's navigation bar to the theme. The status bar always lies on the strong colour of the top bar, so
 * `capacitor.config.json` sets its style once.
 */
export async function styleNavigationBar(isDarkTheme: boolean) {
  if (!isNativeApp || !isAndroid) return
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core')
  const style = isDarkTheme ? SystemBarsStyle.Dark : SystemBarsStyle.Light
  await SystemBars.setStyle({ bar: SystemBarType.NavigationBar, style })
}
