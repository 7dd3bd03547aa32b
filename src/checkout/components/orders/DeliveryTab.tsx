/*
 * Draws the tracking steps of one delivery as an ordered list and offers the actions that belong
 * to each step. `getTrackingSteps` decides which steps and actions there are; this code maps each
 * action to a label and a handler through `stepActions`. Colours are handed to the stylesheet as
 * custom properties, one for the whole list and one for each step.
 */
import { Ellipsis, X } from 'lucide-react'
import type { CSSProperties } from 'react'
import { scope } from '#/appConfig/scope'
import { openBillet, openInvoice, openPickupCode, openPixCode } from '#/checkout/controllers/orders/documents'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { getShopTimeZoneNote } from '#/core/functions/dates'
import { push } from '#/routes/stack'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { getColourOfFinishedSteps, getTrackingSteps, type Step, type StepAction } from '#/user/models/orders/trackingSteps'
import styles from './DeliveryTab.module.css'

type Props = { order: OrderDetailModel; delivery: OrderDelivery }

/**
 * The `Record` type makes the compiler demand an entry for each `StepAction`, so a new action
 * can't be left without a label or a handler. All handlers are called with the order and the
 * delivery, and those that need neither ignore them.
 */
const stepActions: Record<StepAction, { label: string; run: (order: OrderDetailModel, delivery: OrderDelivery) => unknown }> = {
  qrCode: { label: 'GERAR QR CODE', run: openPickupCode },
  analysePayment: { label: 'Ver detalhes', run: () => void push('AnalisyDetail', { text: 'analysePayment' }) },
  analyseOrder: { label: 'Ver detalhes', run: () => void push('AnalisyDetail', { text: 'analyseOrder' }) },
  billet: { label: 'IMPRIMIR BOLETO', run: openBillet },
  pix: { label: 'PAGAR COM PIX', run: openPixCode },
  invoice: { label: 'Ver nota fiscal', run: openInvoice },
  track: { label: 'Rastrear entrega', run: openTracking },
}

function openTracking(order: OrderDetailModel, { id: deliveryId, shipment }: OrderDelivery) {
  // The id is 0 if nobody is signed in. It is kept apart from the buyer's id below, as the two may
  // differ.
  const signedInCustomer = scope.userController.user?.idClient ?? 0
  const buyer = order.idClient // the customer, or one of their companies
  void push('TrackingPage', {
    customer: signedInCustomer, // the page closes when they sign out
    idClient: buyer,
    orderNumber: String(order.id),
    idEntrega: deliveryId,
    shippingCompany: shipment?.carrier ?? '',
    trackingId: shipment?.trackingId ?? '',
    shippingCompanyLink: shipment?.carrierLink,
  })
}

/** Shows how far a delivery has come, with the buttons for what the customer can do at each step. */
export function DeliveryTab({ order, delivery }: Props) {
  // Only the first payment is taken into account, even if the order has several. It is undefined
  // if the order has none.
  const steps = getTrackingSteps(delivery, order.payments[0])
  return (
    <ol style={{ '--delivery-colour': getColourOfFinishedSteps(delivery) } as CSSProperties}>
      {steps.map((step, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the steps never move
        <TrackingStep key={index} step={step} order={order} delivery={delivery} />
      ))}
    </ol>
  )
}

/**
 * What is left after taking out `point` and `state` is still called `step`, and holds the actions
 * and the payment deadline.
 */
function TrackingStep({ step: { point, state, ...step }, order, delivery }: Props & { step: Step }) {
  const isCurrent = state === 'current'
  // An empty colour becomes undefined, so the property is left out instead of being set to an
  // empty value.
  const stepColour = { '--step-colour': point.colour || undefined } as CSSProperties
  return (
    <li className={styles.step} data-state={state} aria-current={isCurrent ? 'step' : undefined} style={stepColour}>
      <span className={styles.marker} aria-hidden>
        {isCurrent && point.title === 'Aguardando pagamento' && <Ellipsis size={14} strokeWidth={4} />}
        {isCurrent && point.title === 'Pagamento não Aprovado' && <X size={14} strokeWidth={4} />}
      </span>
      <div className={styles.texts}>
        <b>{point.title}</b>
        {point.date && <span>{point.date}</span>}
      </div>
      <div className={styles.actions}>
        {step.actions.map(action => {
          // The two ways to pay get the filled button. All other actions get the outlined one.
          const isPayment = action === 'pix' || action === 'billet'
          // These props are shared by both kinds of button. The key isn't among them, because it
          // has to be given directly to each element.
          const buttonProps = {
            height: 44,
            onClick: () => stepActions[action].run(order, delivery),
            children: stepActions[action].label,
          }
          return isPayment ? (
            <ButtonBackgroundColorWidget key={action} tone="purchase" {...buttonProps} />
          ) : (
            <ButtonOutilneWidget key={action} {...buttonProps} />
          )
        })}
        {step.payUntil && (
          <span>
            Pague até as {step.payUntil}
            {getShopTimeZoneNote()}
          </span>
        )}
      </div>
    </li>
  )
}
