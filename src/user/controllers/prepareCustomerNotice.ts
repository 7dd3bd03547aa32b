import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'

/** Call this before a long wait. It returns a function that shows a notice, but only if the same customer is still signed in. */
export function prepareCustomerNotice() {
  const { code } = scope.userController
  return (...notice: Parameters<typeof OurSnackbar.snackBarOf>) => {
    if (scope.userController.code === code) OurSnackbar.snackBarOf(...notice)
  }
}
