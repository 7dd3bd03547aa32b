import { useRef, useSyncExternalStore } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'
import { scope } from './scope'

function listenToCartAndPages(listener: () => void) {
  const stopListeningToCart = scope.checkoutController.addListener(listener)
  const stopListeningToPages = stack.addListener(listener)
  return () => {
    stopListeningToCart()
    stopListeningToPages()
  }
}

/**
 * Returns the checkout, which holds the cart, and redraws the component after each change. While another page covers the
 * component, it isn't redrawn until the customer comes back.
 */
export function useCheckout() {
  const { checkoutController: checkout } = scope
  const pageId = usePageId()
  const drawnVersion = useRef(0)
  // React calls this function after each change of the cart or the pages. If it returns a new version, the component is redrawn.
  function getCheckoutVersionToDraw() {
    const isCovered = !!pageId && stack.top?.id !== pageId
    // while another page covers the component, its version stays the same, so that React doesn't redraw it
    if (!isCovered) drawnVersion.current = checkout.version
    return drawnVersion.current
  }
  useSyncExternalStore(listenToCartAndPages, getCheckoutVersionToDraw) // redraws the component; the result isn't needed
  return checkout
}

/** Returns the customer's controller and redraws the component after each change, for example when somebody signs in. */
export const useUser = () => useNotifier(scope.userController)
