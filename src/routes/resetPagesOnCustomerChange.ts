import { openOrCloseLockPage } from '#/appConfig/configurations'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { closePagesOfOtherCustomers, resetPagesAfterSignOut } from './stack'

/**
 * From now on, closes a customer's pages when they sign out or another customer signs in. Call it once, as soon as it is known
 * who is signed in.
 */
export function resetPagesOnCustomerChange() {
  const { userController } = scope
  let lastCode = userController.code
  // a reload may have restored pages of a customer who has signed out since
  closePagesOfOtherCustomers(lastCode)
  userController.addListener(() => {
    const { code } = userController
    if (code === lastCode) return
    const wasGuest = lastCode === undefined
    lastCode = code
    if (wasGuest) {
      closePagesOfOtherCustomers(code)
    } else {
      resetPagesAfterSignOut()
      closeNoticeOfOldCustomer()
    }
    // a sign-out also closes `LockPage`, which must open again if this version of the app is too old
    openOrCloseLockPage()
  })
}

/** Closes a notice that has a button: it could open a page of the customer who has signed out, or undo what they did. */
function closeNoticeOfOldCustomer() {
  if (snackbarMessage.value?.action) snackbarMessage.value = undefined
}
