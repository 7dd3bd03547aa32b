import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { popUntil } from '#/routes/stack'
import { getInvoiceRecipient } from './nf/getInvoiceRecipient'
import type { PurchaseStep } from './operations/deliveryChoice'

/** Tells the customer what has changed since they agreed to it. */
export const changedStepMessages: Record<PurchaseStep, string> = {
  cart: 'Seu carrinho mudou. Confira os produtos antes de finalizar a compra.',
  delivery: 'A entrega mudou. Confira antes de finalizar a compra.',
  payment: 'O pagamento mudou. Escolha de novo como pagar.',
  // The notice contains the data, because the part of the page that shows them may be out of sight.
  get review() {
    const { name, cpf } = getInvoiceRecipient(scope.userController.user!)
    return `Os dados da nota fiscal mudaram: ${name}, CPF ${cpf}. Confira antes de finalizar a compra.`
  },
}

const pageByStep = { cart: 'CartPage', payment: 'Paymentpage', review: 'OrderSummaryPage' } as const

/** Leads the customer back to the step that they have to do again, and tells them why. */
export async function goBackToStep(step: PurchaseStep, message = changedStepMessages[step]) {
  const { pickupUnavailable, cartProducts } = scope.checkoutController
  if (step === 'delivery' && pickupUnavailable) {
    const isConfirmed = await openDialog('WithdrawalModal', { quantity: cartProducts.length })
    if (isConfirmed) goBackToDelivery()
    return
  }
  OurSnackbar.snackBarOf(true, message)
  if (step === 'delivery') goBackToDelivery()
  else popUntil(pageByStep[step])
}

/** Goes back to the delivery step, which then loads its options again. */
export function goBackToDelivery() {
  scope.userController.revalidateDelivery = true
  popUntil('OrderSelectDeliveryPage')
}
