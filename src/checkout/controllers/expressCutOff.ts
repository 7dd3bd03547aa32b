import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { goBackToDelivery } from './goBackToStep'

/** If it is too late for the chosen express delivery, warns the customer and returns true. The caller must then stop. */
export function checkCurrentDate() {
  const isTooLate = isTooLateForChosenExpress()
  if (isTooLate) void showCutOffDialog(goBackToDelivery)
  return isTooLate
}

function isTooLateForChosenExpress() {
  const { resumeOrderModel, deliveryZunoStartedCutOffDate: cutOff } = scope.checkoutController
  const isExpressChosen = resumeOrderModel?.isZunoDelivery
  if (!isExpressChosen || !cutOff) return false
  // The last second before the cut-off already counts as too late.
  const isInTime = cutOff.getTime() - Date.now() >= 1000
  return !isInTime
}

async function showCutOffDialog(onConfirm: () => unknown) {
  const isConfirmed = await openDialog('timeCutModal')
  if (isConfirmed) onConfirm()
}

/**
 * Opens a dialog at the delivery step as soon as it is too late to order the express delivery. Runs `reload` when the customer
 * confirms the dialog. Returns a function that stops watching.
 */
export function watchExpressCutOff(reload: () => unknown) {
  let announcedCutOff: Date | undefined
  const timer = setInterval(() => {
    const passedCutOff = findPassedCutOff()
    // This compares `Date` objects. Each answer of the service brings a new one, so the customer is told once for each answer.
    if (!passedCutOff || passedCutOff === announcedCutOff) return
    announcedCutOff = passedCutOff
    void showCutOffDialog(reload)
  }, 1000)
  return () => clearInterval(timer)
}

/** Returns the cut-off time of the express delivery if it has passed, but the delivery step still offers that delivery. */
function findPassedCutOff() {
  const { resumeOrderModel: totals } = scope.checkoutController
  const { expressCutOff, deliveryZunoOption: expressOption, isZunoDelivery: isExpressChosen } = totals ?? {}
  const isDeliveryStepOpen = stack.top?.name === 'OrderSelectDeliveryPage'
  const isExpressOffered = !!expressOption && Data.genericConfig.habilitaEntregaZuno
  if (!isDeliveryStepOpen || !isExpressOffered) return
  // If the express delivery is chosen, `checkCurrentDate` announces the cut-off at the payment step or the order review.
  if (!expressCutOff || isExpressChosen) return
  // Compare times instead of counting seconds, because timers stand still while the phone sleeps.
  const hasPassed = expressCutOff.getTime() <= Date.now()
  return hasPassed ? expressCutOff : undefined
}
