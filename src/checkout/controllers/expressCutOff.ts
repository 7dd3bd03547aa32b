import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { goBackToDelivery } from './goBackToStep'

/**
 * Returns true if the customer has chosen the express delivery, but the time for ordering it has ended. The caller must then stop:
 * a dialog is open that leads back to the delivery step.
 */
export function checkCurrentDate() {
  const { resumeOrderModel, deliveryZunoStartedCutOffDate: cutOff } = scope.checkoutController
  const isExpressChosen = resumeOrderModel?.isZunoDelivery
  if (!isExpressChosen || !cutOff) return false
  const hasTimeLeft = cutOff.getTime() - Date.now() >= 1000
  if (hasTimeLeft) return false
  void showCutOffDialog(goBackToDelivery)
  return true
}

/** Tells the customer that the time for ordering the express delivery has ended. Runs `onConfirm` when they tap the button. */
async function showCutOffDialog(onConfirm: () => unknown) {
  const isConfirmed = await openDialog('timeCutModal')
  if (isConfirmed) onConfirm()
}

/**
 * Watches the time for ordering the express delivery while the delivery step offers it. When it ends, a dialog tells the customer
 * once, and then `reload` runs. Returns a function that stops watching.
 */
export function watchExpressCutOff(reload: () => unknown) {
  let announcedCutOff: Date | undefined
  // This compares times instead of counting seconds, because the timer stands still while the phone sleeps.
  const timer = setInterval(() => {
    const missedCutOff = findMissedCutOff()
    if (!missedCutOff || missedCutOff === announcedCutOff) return
    announcedCutOff = missedCutOff
    void showCutOffDialog(reload)
  }, 1000)
  return () => clearInterval(timer)
}

/** Returns the end of the time for ordering the express delivery, if it has passed while the delivery step still offers this delivery. */
function findMissedCutOff() {
  const { expressCutOff, deliveryZunoOption, isZunoDelivery } = scope.checkoutController.resumeOrderModel ?? {}
  const hasPassed = !!expressCutOff && expressCutOff.getTime() <= Date.now()
  // If the express delivery is already chosen, `checkCurrentDate` checks its time before the payment.
  const isExpressOffered = !!deliveryZunoOption && !isZunoDelivery && Data.genericConfig.habilitaEntregaZuno
  const isDeliveryStepOpen = stack.top?.name === 'OrderSelectDeliveryPage'
  return hasPassed && isExpressOffered && isDeliveryStepOpen ? expressCutOff : undefined
}
