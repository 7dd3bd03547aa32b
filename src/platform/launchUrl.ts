import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { isNativeApp } from './shell'

/**
 * Opens an address outside the app: the browser, the app shop, the telephone. Many addresses come from services:
 * one that could run something, or that names no place, opens nothing.
 */
export function launchUrl(address: string) {
  const { protocol = '', origin } = URL.canParse(address) ? new URL(address) : {}
  const isPage = protocol === 'https:' || protocol === 'http:'
  if (!isPage && protocol !== 'tel:' && protocol !== 'mailto:') showFailure()
  else if (isNativeApp)
    void (origin === Environment.storeWebAddress ? openInBrowser(address) : openInOtherApp(address)).catch(showFailure)
  else if (isPage) window.open(address, '_blank', 'noopener')
  // a new tab would stay behind, empty
  else window.open(address, '_self')
}

const showFailure = () => OurSnackbar.snackBarOf(true, 'Não foi possível abrir o link')

/** Android would give a page of the store's site back to the app. */
async function openInBrowser(url: string) {
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}

async function openInOtherApp(url: string) {
  const { AppLauncher } = await import('@capacitor/app-launcher')
  const { completed } = await AppLauncher.openUrl({ url })
  if (!completed) showFailure()
}
