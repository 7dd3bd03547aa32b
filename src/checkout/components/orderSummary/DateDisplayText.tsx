import { useCheckout } from '#/appConfig/useScope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { ChosenDeliveryModel } from '#/checkout/models/orderSummary/ChosenDeliveryModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { formatWorkingDays } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import styles from './orderSummary.module.css'

export function DateDisplayText({ delivery }: { delivery: ChosenDeliveryModel }) {
  const checkout = useCheckout()
  const [text, boldText] = getDeliveryForecast(checkout, delivery)
  if (!text) return null
  return (
    <p className={styles.forecast} data-is-express={!!checkout.resumeOrderModel?.isZunoDelivery}>
      {text} {boldText && <b>{boldText}</b>}
    </p>
  )
}

/** Returns when a delivery arrives: "Chegará" and "ainda hoje", or a single text. Empty if the service doesn't say. */
export function getDeliveryForecast(checkout: CheckoutController, { workingDays, forecast }: ChosenDeliveryModel): string[] {
  const { resumeOrderModel: totals, paymentType } = checkout
  const isExpressChosen = totals?.isZunoDelivery
  if (isExpressChosen) return getExpressForecast(totals)
  // if express delivery is possible, the service sends a single forecast, which holds for all deliveries of the order
  const isExpressPossible = totals?.isEligibleZunoDelivery
  if (isExpressPossible) return getForecastOfWholeOrder(totals)
  // a billet is paid later, and the delivery time counts from the payment, so name the working days instead of a date
  const isPaidByBillet = paymentType === 'B'
  if (isPaidByBillet && workingDays !== null) return ['Entrega em até', `${workingDays} dias úteis`]
  return forecast ? toTexts(forecast) : []
}

const toTexts = ({ deliveryForecast, deliveryDate }: ShippingMessage) => [deliveryForecast, deliveryDate]

function getExpressForecast({ deliveryZunoOption: expressOption }: ResumeOrderModel) {
  const today = new Date(shopNow()) // the usual day of an express delivery
  const day = expressOption?.deliveries[0]?.maxDate ?? today
  return toTexts(new ShippingMessage(day, day)) // the first and the last possible day are the same
}

function getForecastOfWholeOrder({ exibitionDate, deliveryTime: workingDays }: ResumeOrderModel) {
  if (exibitionDate) return [exibitionDate] // a complete text from the service, such as "Amanhã"
  if (workingDays === null) return []
  return ['Previsão em até', formatWorkingDays(workingDays)]
}
