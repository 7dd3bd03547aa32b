import { useCheckout } from '#/appConfig/useScope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { ChosenDeliveryModel } from '#/checkout/models/orderSummary/ChosenDeliveryModel'
import { shopNow } from '#/core/functions/shopNow'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import styles from './orderSummary.module.css'

export function DateDisplayText({ delivery }: { delivery: ChosenDeliveryModel }) {
  const checkout = useCheckout()
  const [leadIn, date] = getDeliveryForecast(checkout, delivery)
  if (!leadIn) return null
  return (
    <p className={styles.forecast} data-is-express={!!checkout.resumeOrderModel?.isZunoDelivery}>
      {leadIn} {date && <b>{date}</b>}
    </p>
  )
}

/** Returns the forecast in two parts, such as "Chegará" and "ainda hoje". Empty if nothing is known. */
export function getDeliveryForecast(
  { resumeOrderModel: resume, paymentType }: CheckoutController,
  { workingDays, message }: ChosenDeliveryModel,
): [leadIn?: string, date?: string] {
  if (resume?.isZunoDelivery) {
    const day = resume.deliveryZunoOption?.deliveries[0]?.maxDate ?? new Date(shopNow())
    const { deliveryForecast, deliveryDate } = new ShippingMessage(day, day, 'orderCheckout')
    return [deliveryForecast, deliveryDate]
  }
  if (!resume?.isEligibleZunoDelivery) {
    // the days count from the payment of the billet, so the date is still unknown
    if (workingDays !== null && paymentType === 'B') return ['Entrega em até', `${workingDays} dias úteis`]
    return message ? [message.deliveryForecast, message.deliveryDate] : []
  }
  if (resume.exibitionDate) return [resume.exibitionDate]
  const { deliveryTime } = resume
  if (deliveryTime === null) return []
  return ['Previsão em até', `${deliveryTime} ${deliveryTime < 2 ? 'dia útil' : 'dias úteis'}`]
}
