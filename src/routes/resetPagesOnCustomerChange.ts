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
  // a reload also restores the pages of a customer who has meanwhile signed out, for example in another window
  closePagesOfOtherCustomers(lastCustomer)
  userController.addListener(() => {
    const customer = userController.code
    if (customer === lastCustomer) return
    const wasGuest = lastCustomer === undefined
    lastCustomer = customer
    // if a guest signs in, their pages stay open: this closes only pages with another customer's data
    if (wasGuest) closePagesOfOtherCustomers(customer)
    else removeTracesOfOldCustomer()
    // a sign-out also closes `LockPage`, which must open again if this version of the app is too old
    openOrCloseLockPage()
  })
}

/** Runs after a sign-out, also if somebody else has signed in at once. */
function removeTracesOfOldCustomer() {
  // the pages that open again no longer have the data that was loaded for the old customer
  closeCustomerPagesAndReopenOthers()
  // a notice with a button could open a page of the old customer, or undo what they did
  if (snackbarMessage.value?.action) snackbarMessage.value = undefined
}
