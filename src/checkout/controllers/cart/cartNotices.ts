import { showError, snackbarMessage } from '#/core/OurSnackbar'

let textsOfLastNotice: string[] = []

/** Shows why the cart's total has changed. Several reasons often come together, so they are joined in one notice. */
export function showCartNotice(text: string) {
  const isLastNoticeVisible = snackbarMessage.value?.text === textsOfLastNotice.join('\n')
  // The new notice replaces the visible one, so it repeats the visible texts.
  const visibleTexts = isLastNoticeVisible ? textsOfLastNotice : []
  textsOfLastNotice = [...new Set([...visibleTexts, text])] // without duplicates
  showError(textsOfLastNotice.join('\n'))
}

export const showDiscountRemoved = () => showCartNotice('O desconto foi retirado. Aplique-o de novo no pagamento.')
