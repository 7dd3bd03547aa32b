import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'

/** Call it before a long wait: the notice that it gives tells nothing to whoever has signed in since. */
export function noticeForCurrentCustomer() {
  const { code } = scope.userController
  return (...notice: Parameters<typeof OurSnackbar.snackBarOf>) => {
    if (scope.userController.code === code) OurSnackbar.snackBarOf(...notice)
  }
}
