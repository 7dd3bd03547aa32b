import { scope } from '#/appConfig/scope'
import { showError, showInfo } from '#/core/OurSnackbar'

/** Call this before a long wait. The notices that it returns appear only if the same customer is still signed in. */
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
