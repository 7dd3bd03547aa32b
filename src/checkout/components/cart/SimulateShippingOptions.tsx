/*
 * Shows the ways to receive the order after a freight simulation: express, ordinary deliveries and
 * pickup in a store. The raw `shippingData` is read here with `read`, and the parse functions turn
 * it into `DeliveryOption` objects for `Express` and `Ordinary`. Dates, eligibility and stores
 * come from the order summary instead. `ShippingMessage` words the forecasts, with a variant named
 * by its last argument.
 */
import { PackageCheck, Truck } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { DeliveryAddress, DeliveryMethodInfo, Highlight, Note } from '#/checkout/components/delivery/DeliveryMethodInfo'
import { ExpressDeliveryInfo } from '#/checkout/components/delivery/ExpressDeliveryInfo'
import { formatPickupDay } from '#/checkout/components/delivery/formatPickupDay'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { ddmmyyyyToDateTime, parseServerDate } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { push } from '#/routes/stack'
import styles from './SimulateShippingOptions.module.css'

export function SimulateShippingOptions({ resume }: { resume: ResumeOrderModel }) {
  const { text, list, object } = read(resume.shippingData)
  // Express delivery needs both the setting in the configuration and an option in the data; if
  // either is missing, the block isn't drawn.
  const express = Data.genericConfig.habilitaEntregaZuno && object('opcaoDeEntregaZuno', parseDeliveryOption)
  // Takes the first store as the nearest without sorting, so the list has to arrive in that order.
  // An empty list gives undefined, and the pickup block is left out.
  const [nearestStore] = resume.establishmentsPickup
  return (
    <section className={styles.card}>
      <h2 className="sr-only">Opções de entrega</h2>
      <DeliveryAddress address={text('endereco')} />
      {express && <Express option={express} cutOff={resume.expressCutOff} />}
      {list('entregas', parseDeliveryOption).map((option, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: deliveries have no id
        <Ordinary key={index} option={option} resume={resume} />
      ))}
      {nearestStore && <Pickup nearestStore={nearestStore} allStores={resume.establishmentsPickup} />}
    </section>
  )
}

type DeliveryOption = ReturnType<typeof parseDeliveryOption>

function parseDeliveryOption(json: unknown) {
  const { text, decimal, list } = read(json)
  // The fallback of null keeps a missing price apart from a price of 0. `Express` passes the null
  // on, while `Ordinary` turns it into 0.
  return { title: text('titulo'), price: decimal('valor', null), shipments: list('entregas', parseDeliveryPeriod) }
}

/**
 * The dates stay text here, because `Express` and `Ordinary` parse them with different functions.
 */
function parseDeliveryPeriod(json: unknown) {
  const { text } = read(json)
  return { from: text('dataMinimaDaEntrega'), to: text('dataMaximaDaEntrega') }
}

function Express({ option, cutOff }: { option: DeliveryOption; cutOff: Date | null }) {
  // Only the end date of the first shipment counts, and it serves as both start and end of the
  // forecast. The `?.` covers an option without shipments.
  const day = ddmmyyyyToDateTime(option.shipments[0]?.to)
  return (
    <ExpressDeliveryInfo
      price={option.price}
      message={new ShippingMessage(day, day, 'simulaCart')}
      rulesLabel="Saiba mais"
      cutOff={cutOff}
    />
  )
}

/**
 * For an order eligible for express delivery there is one forecast from the dates of the whole
 * order, and the shipments are ignored. Otherwise each shipment with two readable dates gets its
 * own line.
 */
function Ordinary({ option: { title, price, shipments }, resume }: { option: DeliveryOption; resume: ResumeOrderModel }) {
  // Selects the word in the title and also whether the shipments are numbered, so it depends on
  // the exact title sent in the data.
  const isSingleShipment = title === 'Entrega Única'
  return (
    <DeliveryMethodInfo
      title={
        <>
          Entrega <b>{isSingleShipment ? 'Normal' : 'Fracionada'}</b>
        </>
      }
      price={price ?? 0}
      icon={Truck}
      isFreeShippingException={resume.isFreeShippingException}
    >
      {resume.isEligibleZunoDelivery ? (
        <Forecast
          message={
            new ShippingMessage(parseDateOrToday(resume.minDeliveryDate), parseDateOrToday(resume.maxDeliveryDate), 'default')
          }
        />
      ) : (
        shipments.map(({ from, to }, index) => {
          const minDate = parseServerDate(from)
          const maxDate = parseServerDate(to)
          // A shipment with an unreadable date is skipped but still counts: if the second of three
          // is skipped, the others are shown as 1 and 3.
          if (!minDate || !maxDate) return null
          const message = new ShippingMessage(minDate, maxDate, 'shipMode')
          // biome-ignore lint/suspicious/noArrayIndexKey: shipments have no id
          return <Forecast key={index} message={message} shipmentNumber={isSingleShipment ? undefined : index + 1} />
        })
      )}
      <Note>Para pagamentos aprovados hoje</Note>
    </DeliveryMethodInfo>
  )
}

type PickupProps = { nearestStore: EstablishmentsPickupModel; allStores: EstablishmentsPickupModel[] }

/**
 * The day shown belongs to the nearest store only; the link opens the page with all of them.
 */
function Pickup({ nearestStore, allStores }: PickupProps) {
  return (
    <DeliveryMethodInfo
      title={<b>Retira Loja</b>}
      price={0}
      freeText="Grátis"
      icon={PackageCheck}
      infoLink={{ label: 'saiba mais', open: () => push('AvailableStoresPage', { establishmentsPickup: allStores }) }}
    >
      <p>
        <Highlight>Retire grátis</Highlight> a partir de <b>{formatPickupDay(nearestStore)}</b>
      </p>
      <Note>Após confirmação do pagamento</Note>
    </DeliveryMethodInfo>
  )
}

/**
 * Guarantees a date for `ShippingMessage` even if the text can't be parsed. Today is taken from
 * `shopNow` and not directly from the device's clock.
 */
const parseDateOrToday = (date: string) => parseServerDate(date) ?? new Date(shopNow())

type ForecastProps = {
  message: ShippingMessage
  /** Counted from 1. Missing if there is only one shipment. */
  shipmentNumber?: number
}

/**
 * Shipment 2 starts with '• Entrega 2' and continues with the forecast in lower case, as it is
 * then in mid-sentence. A number of 0 would count as missing, which is why callers add 1 to the
 * index.
 */
const Forecast = ({ message: { deliveryForecast, deliveryDate }, shipmentNumber }: ForecastProps) => (
  <p>
    {shipmentNumber ? `• Entrega ${shipmentNumber} ${deliveryForecast.toLowerCase()}` : deliveryForecast} <b>{deliveryDate}</b>
  </p>
)
