import { showError, snackbarMessage } from '#/core/OurSnackbar'

let lastNotice = ''

/** Shows why the cart's total has changed. Several reasons often come together, so they are joined in one notice. */
export function showCartNotice(text: string) {
  const isLastNoticeVisible = snackbarMessage.value?.text === lastNotice
  const visibleTexts = isLastNoticeVisible ? lastNotice.split('\n') : []
  const textsWithoutRepeats = new Set([...visibleTexts, text])
  lastNotice = [...textsWithoutRepeats].join('\n')
  showError(lastNotice)
}

export const showDiscountRemoved = () => showCartNotice('O desconto foi retirado. Aplique-o de novo no pagamento.')
