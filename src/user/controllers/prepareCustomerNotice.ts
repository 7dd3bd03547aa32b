import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'

type Notice = Parameters<typeof OurSnackbar.snackBarOf>

/** Call this before a long wait. The notices that it returns appear only if the same customer is still signed in. */
export function prepareCustomerNotice() {
  const { code } = scope.userController
  const show = (...notice: Notice) => {
    if (scope.userController.code === code) OurSnackbar.snackBarOf(...notice)
  }
  return {
    showError: (text: string) => show(true, text),
    showInfo: (text: string) => show(false, text),
  }
}
