import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { open } from '#/routes/dialogs'
import { popUntil } from '#/routes/stack'
import { getInvoiceRecipient } from './nf/getInvoiceRecipient'
import type { PurchaseStep } from './operations/deliveryChoice'

/** What the customer reads of a step that has changed since they agreed to it. */
export const changedStepMessages: Record<PurchaseStep, string> = {
  cart: 'Seu carrinho mudou. Confira os produtos antes de finalizar a compra.',
  delivery: 'A entrega mudou. Confira antes de finalizar a compra.',
  payment: 'O pagamento mudou. Escolha de novo como pagar.',
  // told in full: the card that shows them may lie below the screen's edge
  get review() {
    const { name, cpf } = getInvoiceRecipient(scope.userController.user!)
    return `Os dados da nota fiscal mudaram: ${name}, CPF ${cpf}. Confira antes de finalizar a compra.`
  },
}

/** Something has changed since the customer agreed to it: to the step that has to be done again, with a word. */
export async function goBackToStep(step: PurchaseStep, word = changedStepMessages[step]) {
  const { pickupUnavailable, cartProducts } = scope.checkoutController
  if (step === 'delivery' && pickupUnavailable) {
    if (await open('WithdrawalModal', { quantity: cartProducts.length })) goBackToDelivery()
    return
  }
  OurSnackbar.snackBarOf(true, word)
  if (step === 'delivery') goBackToDelivery()
  else popUntil(({ cart: 'CartPage', payment: 'Paymentpage', review: 'OrderSummaryPage' } as const)[step])
}

/** To the delivery step, which loads its options anew. */
export function goBackToDelivery() {
  scope.userController.revalidateDelivery = true
  popUntil('OrderSelectDeliveryPage')
}
