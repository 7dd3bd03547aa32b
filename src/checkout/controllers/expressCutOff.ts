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
  const secondsLeft = Math.floor((cutOff.getTime() - Date.now()) / 1000)
  if (secondsLeft > 0) return false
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
    const missedCutOff = findMissedCutOff()
    if (!missedCutOff) return
    // Each answer of the service brings a new `Date` object, so the same object means the same offer.
    const wasAnnounced = missedCutOff === announcedCutOff
    if (wasAnnounced) return
    announcedCutOff = missedCutOff
    void showCutOffDialog(reload)
  }, 1000)
  return () => clearInterval(timer)
}

/** Returns the cut-off if it has passed while the delivery step still offers the express delivery. */
function findMissedCutOff() {
  const { expressCutOff, deliveryZunoOption, isZunoDelivery: isExpressChosen } = scope.checkoutController.resumeOrderModel ?? {}
  const isDeliveryStepOpen = stack.top?.name === 'OrderSelectDeliveryPage'
  const isExpressOffered = !!deliveryZunoOption && Data.genericConfig.habilitaEntregaZuno
  // If the express delivery is chosen, `checkCurrentDate` warns the customer when they continue.
  if (!expressCutOff || !isDeliveryStepOpen || !isExpressOffered || isExpressChosen) return
  const hasPassed = expressCutOff.getTime() <= Date.now()
  return hasPassed ? expressCutOff : undefined
}
