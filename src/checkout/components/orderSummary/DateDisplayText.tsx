import { useCheckout } from '#/appConfig/useScope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { ChosenDeliveryModel } from '#/checkout/models/orderSummary/ChosenDeliveryModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { shopNow } from '#/core/functions/shopNow'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import styles from './orderSummary.module.css'

export function DateDisplayText({ delivery }: { delivery: ChosenDeliveryModel }) {
  const checkout = useCheckout()
  const forecast = getDeliveryForecast(checkout, delivery)
  if (!forecast) return null
  return (
    <p className={styles.forecast} data-is-express={!!checkout.resumeOrderModel?.isZunoDelivery}>
      {forecast.deliveryForecast} {forecast.deliveryDate && <b>{forecast.deliveryDate}</b>}
    </p>
  )
}

/** Tells when a delivery arrives, in two parts such as "Chegará" and "ainda hoje". The page prints the second part in bold. */
interface Forecast {
  deliveryForecast: string
  deliveryDate?: string
}

/** Returns undefined if the service doesn't say when the delivery arrives. */
export function getDeliveryForecast(checkout: CheckoutController, delivery: ChosenDeliveryModel): Forecast | undefined {
  const { resumeOrderModel: totals, paymentType } = checkout
  const isExpressChosen = totals?.isZunoDelivery
  if (isExpressChosen) return getExpressForecast(totals)
  // if express delivery is possible, the service sends a single forecast, which holds for all deliveries of the order
  const isExpressPossible = totals?.isEligibleZunoDelivery
  if (isExpressPossible) return getForecastOfWholeOrder(totals)
  const isPaidByBillet = paymentType === 'B'
  return isPaidByBillet ? getBilletForecast(delivery) : delivery.forecast
}

/** A billet is paid later, and the delivery time counts from the payment. So this names the working days instead of a date. */
function getBilletForecast({ workingDays, forecast }: ChosenDeliveryModel): Forecast | undefined {
  if (workingDays === null) return forecast
  return { deliveryForecast: 'Entrega em até', deliveryDate: `${workingDays} dias úteis` }
}

function getExpressForecast({ deliveryZunoOption: expressOption }: ResumeOrderModel): Forecast {
  const today = new Date(shopNow()) // the usual day of an express delivery
  const day = expressOption?.deliveries[0]?.maxDate ?? today
  return new ShippingMessage(day, day) // the first and the last possible day are the same
}

function getForecastOfWholeOrder({ exibitionDate, deliveryTime: workingDays }: ResumeOrderModel): Forecast | undefined {
  if (exibitionDate) return { deliveryForecast: exibitionDate } // a complete text from the service, such as "Amanhã"
  if (workingDays === null) return undefined
  const unit = workingDays < 2 ? 'dia útil' : 'dias úteis'
  return { deliveryForecast: 'Previsão em até', deliveryDate: `${workingDays} ${unit}` }
}
