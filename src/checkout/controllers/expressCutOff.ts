import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { goBackToDelivery } from './goBackToStep'

/** If it is too late for the chosen express delivery, warns the customer and returns true. The caller must then stop. */
export function checkCurrentDate() {
  const { resumeOrderModel, deliveryZunoStartedCutOffDate: cutOff } = scope.checkoutController
  const isExpressChosen = resumeOrderModel?.isZunoDelivery
  if (!isExpressChosen || !cutOff) return false
  // In the last second, it is too late already.
  const isInTime = cutOff.getTime() - Date.now() >= 1000
  if (isInTime) return false
  void showCutOffDialog(goBackToDelivery)
  return true
}

async function showCutOffDialog(onConfirm: () => unknown) {
  const isConfirmed = await openDialog('timeCutModal')
  if (isConfirmed) onConfirm()
}

/**
 * Tells the customer at the delivery step once it is too late to order the express delivery. Runs `reload` when they confirm.
 * Returns a function that stops watching.
 */
export function watchExpressCutOff(reload: () => unknown) {
  let announcedCutOff: Date | undefined
  // Compare times instead of counting seconds, because the timer stands still while the phone sleeps.
  const timer = setInterval(() => {
    const missedCutOff = findCutOffToAnnounce()
    if (!missedCutOff) return
    // Each answer of the service brings a new `Date` object, so the same object means that the customer was told already.
    const wasAnnounced = missedCutOff === announcedCutOff
    if (wasAnnounced) return
    announcedCutOff = missedCutOff
    void showCutOffDialog(reload)
  }, 1000)
  return () => clearInterval(timer)
}

/** Returns the time until which the express delivery could be ordered, if it has passed but the delivery step still offers it. */
function findCutOffToAnnounce() {
  const { expressCutOff, deliveryZunoOption, isZunoDelivery: isExpressChosen } = scope.checkoutController.resumeOrderModel ?? {}
  const isDeliveryStepOpen = stack.top?.name === 'OrderSelectDeliveryPage'
  const isExpressOffered = !!deliveryZunoOption && Data.genericConfig.habilitaEntregaZuno
  // If the express delivery is chosen, don't announce the cut-off here: `checkCurrentDate` does so when the customer continues.
  const canAnnounce = isDeliveryStepOpen && isExpressOffered && !isExpressChosen
  if (!expressCutOff || !canAnnounce) return
  const hasPassed = expressCutOff.getTime() <= Date.now()
  return hasPassed ? expressCutOff : undefined
}
