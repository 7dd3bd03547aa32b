import { latestMessage, OurSnackbar } from '#/core/OurSnackbar'

let told = ''

/** Tells why the cart's total has changed. Such news often come together: they join the notice that still stands. */
export function tellOfCart(news: string) {
  const shown = latestMessage.value?.text === told ? told.split('\n') : []
  told = [...new Set([...shown, news])].join('\n')
  OurSnackbar.snackBarOf(true, told)
}

export const sayDiscountIsLost = () => tellOfCart('O desconto foi retirado. Aplique-o de novo no pagamento.')
