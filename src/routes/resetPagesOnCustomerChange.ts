import { updateLockPage } from '#/appConfig/configurations'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { closePagesOfOtherCustomers, resetStack } from './stack'

/**
 * A page belongs to the customer it was opened for. When they go, for whatever reason, the stack does what a reload does;
 * a guest who signs in keeps every page. Begins once the phone has told who is signed in.
 */
export function resetPagesOnCustomerChange() {
  const { userController } = scope
  let present = userController.code
  // what a reload has restored may be about somebody who has gone since
  closePagesOfOtherCustomers(present)
  userController.addListener(() => {
    const { code } = userController
    if (code === present) return
    const hasGone = present !== undefined
    present = code
    if (hasGone) {
      resetStack()
      // nor does the next one open, or take back, what it offers
      if (snackbarMessage.value?.action) snackbarMessage.value = undefined
    } else closePagesOfOtherCustomers(code)
    updateLockPage()
  })
}
