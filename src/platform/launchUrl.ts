import { showError } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { isNativeApp } from './shell'

/** Opens a web page, a phone number or an e-mail outside the app. Shows a notice if that fails. */
export function launchUrl(address: string) {
  const url = addMissingProtocol(address)
  const protocol = URL.canParse(url) ? new URL(url).protocol : ''
  const isWebPage = ['https:', 'http:'].includes(protocol)
  const isPhoneOrMail = ['tel:', 'mailto:'].includes(protocol)
  // Many addresses come from services. One that is no web page, phone number or e-mail could run a script or open a file.
  if (!isWebPage && !isPhoneOrMail) return showFailure()
  // `href` has the protocol in small letters: Android wouldn't find an app for "HTTPS://…"
  if (isNativeApp) return void openOutsideApp(new URL(url).href).catch(showFailure)
  // a phone number or an e-mail opens another app, so a new tab would stay open and empty
  if (isPhoneOrMail) window.open(url, '_self')
  else window.open(url, '_blank', 'noopener')
}

/** Turns "www.torvale.example" and "//torvale.example" into "https://…". Returns any other address unchanged. */
export const addMissingProtocol = (address: string) => address.replace(/^(\/\/|(?=www\.))/i, 'https://')

const showFailure = () => showError('Não foi possível abrir o link')

async function openOutsideApp(url: string) {
  // Android would choose this app for a page of the store's site, so such a page is opened in the browser
  const isStorePage = new URL(url).origin === Environment.storeWebAddress
  if (isStorePage) await openInBrowser(url)
  else await openInOtherApp(url)
}

async function openInBrowser(url: string) {
  const { Browser } = await import('@capacitor/browser')
  await Browser.open({ url })
}

async function openInOtherApp(url: string) {
  const { AppLauncher } = await import('@capacitor/app-launcher')
  const { completed } = await AppLauncher.openUrl({ url })
  if (!completed) showFailure()
}
