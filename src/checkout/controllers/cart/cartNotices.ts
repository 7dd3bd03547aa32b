import { scope } from '#/appConfig/scope'
import { defaultSeconds, OurSnackbar, type SnackbarOptions, snackbarMessage } from '#/core/OurSnackbar'
import type { EarlierStep } from '../operations/deliveryChoice'

/** For each step, the message that tells the customer why they have to do that step again. */
export const changedStepMessages: Record<EarlierStep, string> = {
  cart: 'Seu carrinho mudou. Confira os produtos antes de finalizar a compra.',
  delivery: 'A entrega mudou. Confira antes de finalizar a compra.',
  payment: 'O pagamento mudou. Escolha de novo como pagar.',
}

interface Options extends SnackbarOptions {
  /** True by default. */
  isError?: boolean
}

/** The latest notice that `showCartNotice` has put up. */
let lastNotice: typeof snackbarMessage.value
/** The code of the customer who was signed in when `lastNotice` appeared. */
let lastCustomer: number | undefined

/**
 * Tells the customer what has happened to their cart or their order. Several such notices often come together, so they are joined
 * in one. It looks like an error if one of them is an error, and stays at least as long as the longest.
 */
export function showCartNotice(text: string, { isError = true, seconds = defaultSeconds, action }: Options = {}) {
  // The new notice replaces the visible one, so it repeats what that says.
  const visible = getVisibleCartNotice()
  const texts = new Set(visible?.text.split('\n')).add(text) // without duplicates
  OurSnackbar.snackBarOf(isError || !!visible?.isError, [...texts].join('\n'), {
    seconds: Math.max(seconds, visible?.seconds ?? 0),
    action: action ?? visible?.action,
  })
  lastNotice = snackbarMessage.value
  lastCustomer = scope.userController?.code
}

/** Returns undefined if the last notice of the cart isn't visible any more, or if it was for a customer who has signed out. */
function getVisibleCartNotice() {
  const isVisible = snackbarMessage.value === lastNotice
  const hasSignedOut = lastCustomer !== undefined && lastCustomer !== scope.userController?.code
  return isVisible && !hasSignedOut ? lastNotice : undefined
}

export const showDiscountRemoved = () => showCartNotice('O desconto foi retirado. Aplique-o de novo no pagamento.')

/** Tells the customer that they can find the products of an earlier order in the cart, while another page is open. */
export const showOrderInCart = () => showCartNotice('Os produtos do pedido estão no seu carrinho', { isError: false })
