import { OurSnackbar } from '#/core/OurSnackbar'

/**
 * Opens an address outside the app: the browser, the app shop, the telephone. Many addresses come from services:
 * one that could run something, or that names no place, opens nothing.
 */
export function launchUrl(address: string) {
  const { protocol } = URL.canParse(address) ? new URL(address) : {}
  if (protocol === 'https:' || protocol === 'http:') window.open(address, '_blank', 'noopener')
  // a new tab would stay behind, empty
  else if (protocol === 'tel:' || protocol === 'mailto:') window.open(address, '_self')
  else OurSnackbar.snackBarOf(true, 'Não foi possível abrir o link')
}
