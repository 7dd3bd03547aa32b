import { useRef, useSyncExternalStore } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'
import { scope } from './scope'

function listenToCartAndPages(listener: () => void) {
  const removeListeners = [scope.checkoutController, stack].map(notifier => notifier.addListener(listener))
  return () => {
    for (const removeListener of removeListeners) removeListener()
  }
}

/**
 * Returns the checkout, which holds the cart, and redraws the component after each change. While another page covers the
 * component, it isn't redrawn until the customer comes back.
 */
export function useCheckout() {
  const { checkoutController: checkout } = scope
  const page = usePageId()
  const drawnVersion = useRef(0)
  useSyncExternalStore(listenToCartAndPages, () => {
    const isVisible = !page || stack.top?.id === page
    if (isVisible) drawnVersion.current = checkout.version
    return drawnVersion.current
  })
  return checkout
}

/** Returns the customer's controller and redraws the component after each change, for example when somebody signs in. */
export const useUser = () => useNotifier(scope.userController)
