import { openOrCloseLockPage } from '#/appConfig/configurations'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { closePagesOfOtherCustomers, resetPagesAfterSignOut } from './stack'

/** Closes the pages of customers who are no longer signed in. Call it only when it is known who is signed in. */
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
      closeNoticeWithButton()
    }
    openOrCloseLockPage()
  })
}

/** The button of a notice may open a page of the customer who has left, or undo what they did. */
function closeNoticeWithButton() {
  if (snackbarMessage.value?.action) snackbarMessage.value = undefined
}
