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
  if (!resumeOrderModel?.isZunoDelivery || !cutOff) return false
  const hasTimeLeft = cutOff.getTime() - Date.now() >= 1000
  if (hasTimeLeft) return false
  void openDialog('timeCutModal').then(isConfirmed => isConfirmed && goBackToDelivery())
  return true
}

/**
 * Watches the time for ordering the express delivery while the delivery step offers it. When it ends, a dialog tells the customer
 * once, and then `reload` runs. Returns a function that stops watching.
 */
export function watchExpressCutOff(reload: () => unknown) {
  let announcedCutOff: Date | undefined
  // This compares times instead of counting seconds, because the timer stands still while the phone sleeps.
  const timer = setInterval(() => {
    const { expressCutOff: cutOff, deliveryZunoOption, isZunoDelivery } = scope.checkoutController.resumeOrderModel ?? {}
    if (!cutOff || cutOff === announcedCutOff || cutOff.getTime() > Date.now()) return
    if (!deliveryZunoOption || isZunoDelivery || !Data.genericConfig.habilitaEntregaZuno) return
    if (stack.top?.name !== 'OrderSelectDeliveryPage') return
    announcedCutOff = cutOff
    void openDialog('timeCutModal').then(isConfirmed => isConfirmed && reload())
  }, 1000)
  return () => clearInterval(timer)
}
