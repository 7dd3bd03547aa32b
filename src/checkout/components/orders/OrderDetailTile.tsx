/*
 * Shows the body of one delivery: notices about pickup or express, a forecast, and two tabs for
 * tracking and products. An exchange has none of these and shows just its first tracking entry.
 * Express deliveries take their forecast from `ExpressForecast`, while `Forecast` handles the
 * ordinary ones sent to the customer's home and returns nothing for the rest, so a delivery
 * doesn't get two forecasts.
 */
import { useState } from 'react'
import { Data } from '#/appConfig/Data'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { formatDayAndMonth } from '#/core/functions/dates'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { push } from '#/routes/stack'
import { formatBusinessDays, shouldShowBusinessDays } from '#/user/models/orders/businessDays'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { DeliveryProductsTab } from './DeliveryProductsTab'
import { DeliveryTab } from './DeliveryTab'
import styles from './OrderDetailTile.module.css'

type Props = { order: OrderDetailModel; delivery: OrderDelivery }

/** Shows one delivery of an order. The order itself is shown by `OrderDetail`. */
export function OrderDetailTile({ order, delivery }: Props) {
  // The selected tab belongs to this tile alone, so each delivery of an order keeps its own.
  const [tab, setTab] = useState<'tracking' | 'products'>('tracking')
  const { isExchange, isPickup, isBoughtInStore, isExpress, storeName, maxDate, tracking, items } = delivery
  // This early return comes after `useState`, because hooks must run on each render.
  if (isExchange) {
    return (
      <div className={styles.exchange}>
        <b>{tracking[0]?.title}</b>
        <span>{tracking[0]?.date}</span>
      </div>
    )
  }
  return (
    <div className={styles.tile}>
      {isPickup && !isBoughtInStore && (
        <button type="button" className={styles.pickup} onClick={() => void push('InfoShippingPage')}>
          <span>
            Você optou por retirar na <b>{storeName}</b>
          </span>
          <span>
            <span className={styles.link}>Clique aqui</span> e saiba mais sobre o Retira Loja
          </span>
        </button>
      )}
      {isExpress && (
        <p className={styles.forecast}>
          <span className={styles.express}>
            Entrega <ZunoMark height={18} />
          </span>
          {maxDate && <ExpressForecast date={maxDate} />}
        </p>
      )}
      <Forecast order={order} delivery={delivery} />
      <div className={styles.tabs}>
        <button type="button" aria-pressed={tab === 'tracking'} onClick={() => setTab('tracking')}>
          {isPickup ? 'Retira' : 'Entrega'}
        </button>
        <button type="button" aria-pressed={tab === 'products'} onClick={() => setTab('products')}>
          Produtos
        </button>
      </div>
      {tab === 'tracking' ? <DeliveryTab order={order} delivery={delivery} /> : <DeliveryProductsTab items={items} />}
    </div>
  )
}

function ExpressForecast({ date }: { date: Date }) {
  // An express delivery has a single day, so it is passed as both the first and the last possible
  // one.
  const { deliveryForecast, deliveryDate } = new ShippingMessage(date, date)
  const day = formatDayAndMonth(date)
  // On 6 May, a delivery for 7 May has the text "amanhã", which differs from "7 de maio", so the
  // day is added. For 5 May the text is already "5 de maio", and adding it would name the day
  // twice.
  const isRelative = deliveryDate !== day // "amanhã" or "quarta-feira"
  return (
    <span>
      {deliveryForecast} <b className={styles.soon}>{deliveryDate}</b>
      {isRelative && `, ${day}`}
    </span>
  )
}

/** At these steps, a delivery has no forecast. "PNA": the payment was refused. The others: it has arrived, or was sent back. */
const pointsWithoutForecast = ['PNA', 'I4', 'I04', 'I60']

/**
 * Picks the first forecast that applies: the promised date if the exact days are switched off or
 * incomplete, then working days, then a text made from the first and the last day.
 */
function Forecast({ order, delivery }: Props) {
  const { isExpress, isSentHome, shipment, promisedDate, minDate, maxDate } = delivery
  // The strict comparison shuts out a delivery for which it isn't known whether it is express. The
  // shipment is checked before its step code is read.
  const isOnTheWay = isExpress === false && isSentHome && shipment && !pointsWithoutForecast.includes(shipment.stepCode)
  if (!isOnTheWay) return null
  // Below this check both dates are known, which `ShippingMessage` relies on further down. If the
  // promised date is missing as well, nothing is shown.
  if (!Data.genericConfig.exibeDataEntrega || !minDate || !maxDate) {
    return promisedDate && <p className={styles.forecast}>{promisedDate}</p>
  }
  // This has to come before the dated forecast, which would otherwise name a day although the time
  // only counts from the confirmed payment.
  if (shouldShowBusinessDays(order, delivery)) {
    return (
      <p className={styles.forecast}>
        <span>
          Previsão de entrega em até <b>{formatBusinessDays(delivery)}</b>
        </span>
        <small>
          O boleto leva cerca de 3 dias úteis para ser confirmado e o prazo de entrega começa a contar após essa confirmação.
        </small>
      </p>
    )
  }
  const { deliveryForecast, deliveryDate } = new ShippingMessage(minDate, maxDate)
  return (
    <p className={styles.forecast}>
      <span>
        {deliveryForecast} <b>{deliveryDate}</b>
      </span>
    </p>
  )
}
