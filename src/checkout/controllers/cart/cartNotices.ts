import { OurSnackbar, snackbarMessage } from '#/core/OurSnackbar'

let lastNotice = ''

/** Tells why the cart's total has changed. Such news often come together: they join the notice that still stands. */
export function showCartNotice(news: string) {
  const shown = snackbarMessage.value?.text === lastNotice ? lastNotice.split('\n') : []
  lastNotice = [...new Set([...shown, news])].join('\n')
  OurSnackbar.snackBarOf(true, lastNotice)
}

export const showDiscountRemoved = () => showCartNotice('O desconto foi retirado. Aplique-o de novo no pagamento.')
