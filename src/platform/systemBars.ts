import { isAndroid } from '#/core/settings'
import { isNativeApp } from './shell'

/**
 * Android's own keys lie on the foot of the page, which is as dark as the theme.
 * The bar at the top always lies on a strong colour: the shell's configuration says so once.
 */
export async function styleNavigationBar(isDark: boolean) {
  if (!isNativeApp || !isAndroid) return
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core')
  await SystemBars.setStyle({ bar: SystemBarType.NavigationBar, style: isDark ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
}
