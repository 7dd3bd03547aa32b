import { scope } from '#/appConfig/scope'
import { showError, showInfo } from '#/core/OurSnackbar'

/** Returns `showError` and `showInfo` for use after a long wait. They do nothing if somebody has signed in or out meanwhile. */
export function prepareCustomerNotice() {
  const { code } = scope.userController
  const isSameCustomer = () => scope.userController.code === code
  return {
    showError(text: string) {
      if (isSameCustomer()) showError(text)
    },
    showInfo(text: string) {
      if (isSameCustomer()) showInfo(text)
    },
  }
}
