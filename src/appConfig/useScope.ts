import { useNotifier } from '#/core/ChangeNotifier'
import { scope } from './scope'

/** The cart, for a component that shows something of it: drawn anew with every change. */
export const useCheckout = () => useNotifier(scope.checkoutController)

/** The customer, for a component that shows something of them: drawn anew when another one comes. */
export const useUser = () => useNotifier(scope.userController)
