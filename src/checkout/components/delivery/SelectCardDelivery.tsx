/*
 * Renders one delivery option as a radio card whose body depends on the choice. The chosen option
 * lists its deliveries in full, each with items, price, forecast and payment note; the others show
 * at most a short forecast and the note. Choosing goes through the controller, whose
 * `selectedOption` then decides which card is open. Express options take their own path
 * throughout: another title, a forecast with the express context, and a timer instead of the plain
 * payment note.
 */
import { useCheckout } from '#/appConfig/useScope'
import type { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import type { DeliveriesResumeOrderModel } from '#/checkout/models/DeliveriesResumeOrderModel'
import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { ChoiceCard } from '#/core/components/ChoiceCard'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { TimerZuno } from '#/core/components/TimerZuno'
import { formatWorkingDays } from '#/core/functions/dates'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { openDialog } from '#/routes/dialogs'
import { DeliveryItems } from './DeliveryItems'
import { DeliveryOptionHeader, Price } from './DeliveryOptionHeader'
import styles from './SelectCardDelivery.module.css'

type Props = {
  option: DeliveryOptionsResumeOrderModel
  /** Counted from 1. */
  optionNumber: number
  controller: OrderSelectDeliveryController
}

/** A delivery option. If it is chosen, its card shows which products arrive when. */
export function SelectCardDelivery({ option, optionNumber, controller }: Props) {
  const { resumeOrderModel } = useCheckout()
  // Compared by reference, so the controller has to hold the very object from the list. A copy
  // with equal content would leave the card unchosen.
  const isChosen = controller.selectedOption === option
  // A chosen option without deliveries falls back to the short view, so the card still shows the
  // payment note. The title "Entrega Única" is compared literally and works as a switch: under any
  // other title an unchosen option gets no `ShortForecast`.
  return (
    <ChoiceCard
      name="delivery"
      isChosen={isChosen}
      onChoose={() => controller.selectOption(optionNumber)}
      head={
        <DeliveryOptionHeader
          title={
            option.optionZuno ? (
              <>
                Entrega <ZunoMark height={16} />
              </>
            ) : (
              option.titleOption
            )
          }
          price={option.optionValue}
          isChosen={isChosen}
        />
      }
    >
      {isChosen && option.deliveries.length ? (
        option.deliveries.map((delivery, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: deliveries have no id
          <Delivery key={index} delivery={delivery} option={option} cutOff={resumeOrderModel?.expressCutOff ?? null} />
        ))
      ) : (
        <>
          {option.titleOption === 'Entrega Única' && resumeOrderModel && (
            <ShortForecast option={option} resume={resumeOrderModel} />
          )}
          {option.optionZuno && option.deliveries[0] && <ExpressForecast delivery={option.deliveries[0]} />}
          <PaymentNote option={option} cutOff={resumeOrderModel?.expressCutOff ?? null} />
        </>
      )}
    </ChoiceCard>
  )
}

type DeliveryProps = {
  delivery: DeliveriesResumeOrderModel
  option: DeliveryOptionsResumeOrderModel
  /**
   * Null if the order has no express cut-off. Only express options use it, for the timer in
   * `PaymentNote`.
   */
  cutOff: Date | null
}

function Delivery({ delivery, option, cutOff }: DeliveryProps) {
  // With `workingDays` 0 the line below the items keeps only the price. An express delivery shows
  // its forecast within that line, which is why the separate `Forecast` further down is skipped
  // for it. The notice about the free shipping exception depends on the last item alone.
  const { titleDelivery, workingDays, items } = delivery
  return (
    <section className={styles.delivery}>
      {titleDelivery !== 'Entrega Única' && !option.optionZuno && (
        <h3>
          {option.titleOption} <small>{titleDelivery}</small>
        </h3>
      )}
      <DeliveryItems items={items} hasFreeShipping={!option.optionZuno} />
      <p className={styles.line}>
        {workingDays !== 0 &&
          (option.optionZuno ? (
            <ExpressForecast delivery={delivery} />
          ) : (
            <span>Receba em até {formatWorkingDays(workingDays)}</span>
          ))}
        <Price value={delivery.deliveryValue} />
      </p>
      {!option.optionZuno && <Forecast delivery={delivery} />}
      {items.at(-1)?.exceptionFreeShipping && (
        <button type="button" className={styles.exception} onClick={() => void openDialog('AppAlertExceptionFreeShip')}>
          Produto com frete em exceção <u>entenda o motivo</u>
        </button>
      )}
      <PaymentNote option={option} cutOff={cutOff} />
    </section>
  )
}

/** Tells briefly when an option that isn't chosen would arrive. The chosen option lists all its deliveries instead. */
function ShortForecast({ option, resume }: { option: DeliveryOptionsResumeOrderModel; resume: ResumeOrderModel }) {
  // `others` is empty for one delivery but also for none, so the next check needs `delivery` as
  // well.
  const [delivery, ...others] = option.deliveries
  const { isEligibleZunoDelivery, exibitionDate, deliveryTime } = resume
  // A single delivery is described by its own dates, before the texts of the whole order are
  // considered. This ends the search even if a date is missing and `Forecast` renders nothing.
  if (delivery && !others.length) return <Forecast delivery={delivery} />
  // With several deliveries or none, an eligible order uses its own texts: the ready-made date
  // first, then the number of days.
  if (isEligibleZunoDelivery && exibitionDate) return <p>{exibitionDate}</p>
  // Compared with null so that a time of 0 days is still shown.
  if (isEligibleZunoDelivery && deliveryTime !== null) return <p>Previsão em até {formatWorkingDays(deliveryTime)}</p>
  // The last resort is the text of the first delivery. The check also covers an option without
  // deliveries, where `delivery` is undefined.
  if (!delivery?.deliveryForecast) return null
  return (
    <p>
      {delivery.deliveryForecast} <b>{delivery.deliveryDate}</b>
    </p>
  )
}

function Forecast({ delivery: { minDate, maxDate }, context }: { delivery: DeliveriesResumeOrderModel; context?: string }) {
  // A range needs both ends, so one missing date hides the whole forecast.
  if (!minDate || !maxDate) return null
  // The wording is worked out from the dates here, unlike in the last case of `ShortForecast`,
  // which shows the texts stored in the delivery.
  const { deliveryForecast, deliveryDate } = new ShippingMessage(minDate, maxDate, context)
  return (
    <span>
      {deliveryForecast} <b>{deliveryDate}</b>
    </span>
  )
}

/**
 * The context reaches `ShippingMessage` through `Forecast`. Without both dates the styled span
 * remains, but empty.
 */
const ExpressForecast = ({ delivery }: { delivery: DeliveriesResumeOrderModel }) => (
  <span className={styles.express}>
    <Forecast delivery={delivery} context="productZuno" />
  </span>
)

/** Tells by when and how the customer has to pay, so that the products arrive as forecast. */
const PaymentNote = ({ option, cutOff }: { option: DeliveryOptionsResumeOrderModel; cutOff: Date | null }) =>
  option.optionZuno ? (
    <>
      <TimerZuno cutOff={cutOff} />
      <i className={styles.note}>
        Modo válido para pagamentos de aprovação rápida ou instantânea (não é válido para pagamento via boleto)
      </i>
    </>
  ) : (
    <span className={styles.note}>Para pagamentos aprovados hoje</span>
  )
