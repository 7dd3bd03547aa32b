import { openOrCloseLockPage } from '#/appConfig/configurations'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { closeCustomerPagesAndReopenOthers, closePagesOfOtherCustomers } from './stack'

/**
 * From now on, closes a customer's pages when they sign out or another customer signs in. Call it once, as soon as it is known
 * who is signed in.
 */
export function resetPagesOnCustomerChange() {
  const { userController } = scope
  let lastCustomer = userController.code
  // a reload may have restored pages of a customer who has signed out since
  closePagesOfOtherCustomers(lastCustomer)
  userController.addListener(() => {
    const customer = userController.code
    if (customer === lastCustomer) return
    const wasGuest = lastCustomer === undefined
    lastCustomer = customer
    if (wasGuest) {
      // a guest has signed in: the pages that they have opened stay open, and only those of other customers close
      closePagesOfOtherCustomers(customer)
    } else {
      // The earlier customer has signed out, and perhaps somebody else has signed in. The pages that aren't about the earlier
      // customer open again, without what was loaded for them.
      closeCustomerPagesAndReopenOthers()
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
