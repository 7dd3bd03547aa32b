import { latestMessage, OurSnackbar } from '#/core/OurSnackbar'

let told = ''

/** What changes the cart's total often comes with more of the kind: it joins the notice that still stands. */
export function tellOfCart(news: string) {
  const shown = latestMessage.value?.text === told ? told.split('\n') : []
  told = [...new Set([...shown, news])].join('\n')
  OurSnackbar.snackBarOf(true, told)
}

export const sayDiscountIsLost = () => tellOfCart('O desconto foi retirado. Aplique-o de novo no pagamento.')
