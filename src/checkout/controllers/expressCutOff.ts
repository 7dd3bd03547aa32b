import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { goBackToDelivery } from './goBackToStep'

/**
 * Whether the hour for the express delivery has passed since the customer chose it.
 * Its sheet is open then and leads back to the delivery step: who asked does nothing more.
 */
export function checkCurrentDate() {
  const { resumeOrderModel, deliveryZunoStartedCutOffDate: cutOff } = scope.checkoutController
  if (!resumeOrderModel?.isZunoDelivery || !cutOff || cutOff.getTime() - Date.now() >= 1000) return false
  void open('timeCutModal').then(goesOn => goesOn && goBackToDelivery())
  return true
}

/**
 * For the controller of the delivery step, as long as it lives: when the hour passes while the express delivery is on
 * offer there, the sheet tells it once, then `reload` runs. Gives the way to stop.
 */
export function watchExpressCutOff(reload: () => unknown) {
  let told: Date | undefined
  // by the clock: a phone that slept has missed some seconds
  const timer = setInterval(() => {
    const { expressCutOff: cutOff, deliveryZunoOption, isZunoDelivery } = scope.checkoutController.resumeOrderModel ?? {}
    if (!cutOff || cutOff === told || cutOff.getTime() > Date.now()) return
    if (!deliveryZunoOption || isZunoDelivery || !Data.genericConfig.habilitaEntregaZuno) return
    if (stack.top?.name !== 'OrderSelectDeliveryPage') return
    told = cutOff
    void open('timeCutModal').then(goesOn => goesOn && reload())
  }, 1000)
  return () => clearInterval(timer)
}
