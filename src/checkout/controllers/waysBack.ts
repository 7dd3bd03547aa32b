import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { popUntil } from '#/routes/stack'
import { invoicedTo } from './nf/invoicedTo'
import type { Step } from './operations/choice'

/** What the customer reads of a step that has changed since they agreed to it. */
export const changes: Record<Step, string> = {
  cart: 'Seu carrinho mudou. Confira os produtos antes de finalizar a compra.',
  delivery: 'A entrega mudou. Confira antes de finalizar a compra.',
  payment: 'O pagamento mudou. Escolha de novo como pagar.',
  // told in full: the card that shows them may lie below the screen's edge
  get review() {
    const { name, cpf } = invoicedTo(scope.userController.user!)
    return `Os dados da nota fiscal mudaram: ${name}, CPF ${cpf}. Confira antes de finalizar a compra.`
  },
}

/** Something has changed since the customer agreed to it: to the step that has to be done again, with a word. */
export async function goBackTo(step: Step, word = changes[step]) {
  const { pickupUnavailable, cartProducts } = scope.checkoutController
  if (step === 'delivery' && pickupUnavailable) {
    if (await open('WithdrawalModal', { quantity: cartProducts.length })) backToDelivery()
    return
  }
  OurSnackbar.snackBarOf(true, word)
  if (step === 'delivery') backToDelivery()
  else popUntil(({ cart: 'CartPage', payment: 'Paymentpage', review: 'OrderSummaryPage' } as const)[step])
}

/** To the delivery step, which loads its options anew. */
export function backToDelivery() {
  scope.userController.revalidateDelivery = true
  popUntil('OrderSelectDeliveryPage')
}
