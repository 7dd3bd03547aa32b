import { OurSnackbar, snackbarMessage } from '#/core/OurSnackbar'

let lastNotice = ''

/** Shows why the cart's total has changed. Several reasons often come together, so they are joined in one notice. */
export function showCartNotice(text: string) {
  const visibleTexts = snackbarMessage.value?.text === lastNotice ? lastNotice.split('\n') : []
  lastNotice = [...new Set([...visibleTexts, text])].join('\n')
  OurSnackbar.snackBarOf(true, lastNotice)
}

export const showDiscountRemoved = () => showCartNotice('O desconto foi retirado. Aplique-o de novo no pagamento.')
