import { useRef, useSyncExternalStore } from 'react'
import { useNotifier } from '#/core/ChangeNotifier'
import { usePageId } from '#/routes/PageStack'
import { stack } from '#/routes/stack'
import { scope } from './scope'

function listenToCartAndPages(listener: () => void) {
  const stops = [scope.checkoutController, stack].map(notifier => notifier.addListener(listener))
  return () => {
    for (const stop of stops) stop()
  }
}

/**
 * The cart, for a component that shows something of it: drawn anew with every change, and below another page once that has
 * gone.
 */
export function useCheckout() {
  const { checkoutController: checkout } = scope
  const page = usePageId()
  const seen = useRef(0)
  useSyncExternalStore(listenToCartAndPages, () => {
    if (!page || stack.top?.id === page) seen.current = checkout.version
    return seen.current
  })
  return checkout
}

/** The customer, for a component that shows something of them: drawn anew when another one comes. */
export const useUser = () => useNotifier(scope.userController)
