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
  const checkout = scope.checkoutController
  const pageId = usePageId()
  const drawnVersion = useRef(0)
  // React calls this after each change of the cart or of the open pages, and redraws the component if the number has changed
  function getVersionToDraw() {
    const isVisible = !pageId || stack.top?.id === pageId
    if (isVisible) drawnVersion.current = checkout.version // a covered component keeps its old version, so it isn't redrawn
    return drawnVersion.current
  }
  useSyncExternalStore(listenToCartAndPages, getVersionToDraw)
  return checkout
}

/** Returns the customer's controller and redraws the component after each change, for example when somebody signs in. */
export const useUser = () => useNotifier(scope.userController)
