import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { isNativeApp } from './shell'

/**
 * Opens an address outside the app: a web page, a phone number or an e-mail. Shows a notice if that fails. Many addresses come
 * from services, so every other kind is refused: it could run a script or open a file.
 */
export function launchUrl(address: string) {
  const { protocol = '', origin } = URL.canParse(address) ? new URL(address) : {}
  const isWebPage = protocol === 'https:' || protocol === 'http:'
  const isAllowed = isWebPage || protocol === 'tel:' || protocol === 'mailto:'
  const isStorePage = origin === Environment.storeWebAddress
  if (!isAllowed) showFailure()
  else if (isNativeApp) void (isStorePage ? openInBrowser(address) : openInOtherApp(address)).catch(showFailure)
  else if (isWebPage) window.open(address, '_blank', 'noopener')
  // a new tab would stay open and empty
  else window.open(address, '_self')
}

const showFailure = () => OurSnackbar.snackBarOf(true, 'Não foi possível abrir o link')

/** For pages of the store's site: Android would open them in this app again. */
async function openInBrowser(url: string) {
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}

async function openInOtherApp(url: string) {
  const { AppLauncher } = await import('@capacitor/app-launcher')
  const { completed } = await AppLauncher.openUrl({ url })
  if (!completed) showFailure()
}
