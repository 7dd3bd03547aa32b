import { isAndroid } from '#/core/settings'
import { isInShell } from './shell'

/**
 * Android's own keys lie on the foot of the page, which is as dark as the theme.
 * The bar at the top always lies on a strong colour: the shell's configuration says so once.
 */
export async function fitSystemBars(isDark: boolean) {
  if (!isInShell || !isAndroid) return
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core')
  await SystemBars.setStyle({ bar: SystemBarType.NavigationBar, style: isDark ? SystemBarsStyle.Dark : SystemBarsStyle.Light })
}
