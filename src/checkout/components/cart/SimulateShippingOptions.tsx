import { PackageCheck, Truck } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { DeliveryAddress, DeliveryMethodInfo, Highlight, Note } from '#/checkout/components/delivery/DeliveryMethodInfo'
import { ExpressDeliveryInfo } from '#/checkout/components/delivery/ExpressDeliveryInfo'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { ddmmyyyyToDateTime, parseServerDate } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { read } from '#/core/models/read'
import { ShippingMessage } from '#/core/models/ShippingMessage'
import { push } from '#/routes/stack'
import styles from './SimulateShippingOptions.module.css'

/** How the cart can get to the address: by express, the usual way, and through a store. */
export function SimulateShippingOptions({ resume }: { resume: ResumeOrderModel }) {
  const { text, list, object } = read(resume.shippingData)
  const express = Data.genericConfig.habilitaEntregaZuno && object('opcaoDeEntregaZuno', toDeliveryOption)
  const [nearest] = resume.establishmentsPickup
  return (
    <section className={styles.card}>
      <DeliveryAddress address={text('endereco')} />
      {express && <Express option={express} cutOff={resume.expressCutOff} />}
      {list('entregas', toDeliveryOption).map((option, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: deliveries have no other name than their place
        <Regular key={place} option={option} resume={resume} />
      ))}
      {nearest && <Pickup nearest={nearest} all={resume.establishmentsPickup} />}
    </section>
  )
}

type DeliveryOption = ReturnType<typeof toDeliveryOption>

function toDeliveryOption(json: unknown) {
  const { text, decimal, list } = read(json)
  return { title: text('titulo'), price: decimal('valor', null), shipments: list('entregas', toShipment) }
}

function toShipment(json: unknown) {
  const { text } = read(json)
  return { from: text('dataMinimaDaEntrega'), to: text('dataMaximaDaEntrega') }
}

function Express({ option, cutOff }: { option: DeliveryOption; cutOff: Date | null }) {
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

function Regular({ option: { title, price, shipments }, resume }: { option: DeliveryOption; resume: ResumeOrderModel }) {
  const isWhole = title === 'Entrega Única'
  return (
    <DeliveryMethodInfo
      title={
        <>
          Entrega <b>{isWhole ? 'Normal' : 'Fracionada'}</b>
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
        shipments.map(({ from, to }, place) => {
          const [first, last] = [parseServerDate(from), parseServerDate(to)]
          if (!first || !last) return null
          const message = new ShippingMessage(first, last, 'shipMode')
          // biome-ignore lint/suspicious/noArrayIndexKey: shipments have no other name than their place
          return <Forecast key={place} message={message} shipment={isWhole ? undefined : place + 1} />
        })
      )}
      <Note>Para pagamentos aprovados hoje</Note>
    </DeliveryMethodInfo>
  )
}

function Pickup({ nearest, all }: { nearest: EstablishmentsPickupModel; all: EstablishmentsPickupModel[] }) {
  const day = parseServerDate(nearest.estimatedPickupDate)
  return (
    <DeliveryMethodInfo
      title={<b>Retira Loja</b>}
      price={0}
      freeText="Grátis"
      icon={PackageCheck}
      infoLink={{ label: 'saiba mais', open: () => push('AvailableStoresPage', { establishmentsPickup: all }) }}
    >
      <p>
        <Highlight>Retire grátis</Highlight> a partir de{' '}
        <b>
          {day ? new ShippingMessage(day, day).deliveryDate : `${nearest.time} ${nearest.time === 1 ? 'dia útil' : 'dias úteis'}`}
        </b>
      </p>
      <Note>Após confirmação do pagamento</Note>
    </DeliveryMethodInfo>
  )
}

const parseDateOrToday = (date: string) => parseServerDate(date) ?? new Date(shopNow())

/** With its number where the order comes in several shipments. */
const Forecast = ({ message: { deliveryForecast, deliveryDate }, shipment }: { message: ShippingMessage; shipment?: number }) => (
  <p>
    {shipment ? `• Entrega ${shipment} ${deliveryForecast.toLowerCase()}` : deliveryForecast} <b>{deliveryDate}</b>
  </p>
)
