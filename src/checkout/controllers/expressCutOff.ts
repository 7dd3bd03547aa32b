import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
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
  let announcedTotals: ResumeOrderModel | undefined
  const timer = setInterval(() => {
    const { resumeOrderModel: totals } = scope.checkoutController
    const isAlreadyAnnounced = totals === announcedTotals
    if (!totals || isAlreadyAnnounced || !isExpressOfferOutdated(totals)) return
    announcedTotals = totals // the customer is told once for each answer of the service
    void showCutOffDialog(reload)
  }, 1000)
  return () => clearInterval(timer)
}

/** Returns true if it is too late for the express delivery, but the delivery step still offers it. */
function isExpressOfferOutdated({ deliveryZunoOption, isZunoDelivery: isExpressChosen, expressCutOff }: ResumeOrderModel) {
  const isDeliveryStepOpen = stack.top?.name === 'OrderSelectDeliveryPage'
  const isExpressOffered = !!deliveryZunoOption && Data.genericConfig.habilitaEntregaZuno
  if (!isDeliveryStepOpen || !isExpressOffered) return false
  // If express is already chosen, show no dialog here: `checkCurrentDate` shows it at the payment step and the order review.
  if (isExpressChosen) return false
  // Compare times instead of counting seconds, because timers stand still while the phone sleeps.
  return !!expressCutOff && expressCutOff.getTime() <= Date.now()
}
