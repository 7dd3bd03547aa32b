import { scope } from '#/appConfig/scope'
import { showError, showInfo } from '#/core/OurSnackbar'

/** Call this before a long wait. The notices that it returns appear only if the same customer is still signed in. */
export function prepareCustomerNotice() {
  const { code } = scope.userController
  const unlessCustomerHasChanged = (show: typeof showError) => (text: string) => {
    if (scope.userController.code === code) show(text)
  }
  return { showError: unlessCustomerHasChanged(showError), showInfo: unlessCustomerHasChanged(showInfo) }
}
