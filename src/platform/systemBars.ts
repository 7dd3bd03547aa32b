import { isAndroid } from '#/core/settings'
import { isNativeApp } from './shell'

/**
 * Adapts the symbols in Android's system bars to what lies behind them. Usually only the navigation bar depends on the theme: the
 * status bar always lies on the strong colour of the top bar, so `capacitor.config.json` sets its style once.
 */
export async function styleSystemBars(isDarkTheme: boolean) {
  if (!isNativeApp || !isAndroid) return
  const { SystemBars, SystemBarsStyle, SystemBarType } = await import('@capacitor/core')
  // An older web view ends at the bars. Both then lie on the window's background, which follows the phone's theme.
  const reachesBehindBars = getWebViewVersion() >= 140
  if (!reachesBehindBars) return SystemBars.setStyle({ style: SystemBarsStyle.Default })
  const style = isDarkTheme ? SystemBarsStyle.Dark : SystemBarsStyle.Light
  await SystemBars.setStyle({ bar: SystemBarType.NavigationBar, style })
}

const getWebViewVersion = () => Number(/Chrome\/(\d+)/.exec(navigator.userAgent)?.[1])
