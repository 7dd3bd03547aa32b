import { scope } from '#/appConfig/scope'
import { showError, showInfo } from '#/core/OurSnackbar'

/** Returns `showError` and `showInfo` for use after a long wait: they do nothing if the customer has changed meanwhile. */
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
