import { useCheckout } from '#/appConfig/useScope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { ChosenDeliveryModel } from '#/checkout/models/orderSummary/ChosenDeliveryModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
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

type Forecast = [leadIn?: string, date?: string]

/** Returns the forecast in two parts, such as "Chegará" and "ainda hoje". Empty if nothing is known. */
export function getDeliveryForecast(checkout: CheckoutController, delivery: ChosenDeliveryModel): Forecast {
  const { resumeOrderModel: resume, paymentType } = checkout
  const isExpressChosen = resume?.isZunoDelivery
  if (isExpressChosen) return getExpressForecast(resume)
  // if express delivery is possible, the service sends a single forecast, which holds for all deliveries of the order
  const isExpressPossible = resume?.isEligibleZunoDelivery
  if (isExpressPossible) return getForecastOfWholeOrder(resume)
  const { workingDays, message } = delivery
  // the working days count from the payment, and a billet is paid later. So show their number, if it is known, and no date
  const isPaidByBillet = paymentType === 'B'
  if (isPaidByBillet && workingDays !== null) return ['Entrega em até', `${workingDays} dias úteis`]
  return message ? [message.deliveryForecast, message.deliveryDate] : []
}

function getExpressForecast({ deliveryZunoOption: expressOption }: ResumeOrderModel): Forecast {
  const today = new Date(shopNow()) // the usual day of an express delivery
  const day = expressOption?.deliveries[0]?.maxDate ?? today
  // an express order arrives on a fixed day, so the first and the last possible day are the same
  const { deliveryForecast, deliveryDate } = new ShippingMessage(day, day)
  return [deliveryForecast, deliveryDate]
}

function getForecastOfWholeOrder({ exibitionDate, deliveryTime }: ResumeOrderModel): Forecast {
  if (exibitionDate) return [exibitionDate] // a complete text from the service, such as "Amanhã"
  if (deliveryTime === null) return [] // there is no forecast
  return ['Previsão em até', `${deliveryTime} ${deliveryTime < 2 ? 'dia útil' : 'dias úteis'}`]
}
