import { scope } from '#/appConfig/scope'
import { showError } from '#/core/OurSnackbar'
import { openDialog } from '#/routes/dialogs'
import { popUntil } from '#/routes/stack'
import { changedStepMessages } from './cart/cartNotices'
import { getInvoiceRecipient } from './nf/getInvoiceRecipient'
import type { EarlierStep } from './operations/deliveryChoice'

export function getInvoiceChangedMessage() {
  // This notice repeats the new data, because the customer may have to scroll to see them on the page.
  const { name, cpf } = getInvoiceRecipient(scope.userController.user!)
  return `Os dados da nota fiscal mudaram: ${name}, CPF ${cpf}. Confira antes de finalizar a compra.`
}

const pageByStep = { cart: 'CartPage', payment: 'Paymentpage' } as const

export async function goBackToStep(step: EarlierStep, message = changedStepMessages[step]) {
  const isStoreUnavailable = step === 'delivery' && scope.checkoutController.pickupUnavailable
  if (isStoreUnavailable) return openStoreUnavailableDialog()
  showError(message)
  if (step === 'delivery') goBackToDelivery()
  else popUntil(pageByStep[step])
}

async function openStoreUnavailableDialog() {
  const { cartProducts } = scope.checkoutController
  // This dialog says that the order can't be picked up at the store any more. Its button leads back to the delivery step.
  const isConfirmed = await openDialog('WithdrawalModal', { quantity: cartProducts.length })
  if (isConfirmed) goBackToDelivery()
}

export function goBackToDelivery() {
  // This makes the delivery step load its options again.
  scope.userController.revalidateDelivery = true
  popUntil('OrderSelectDeliveryPage')
}
