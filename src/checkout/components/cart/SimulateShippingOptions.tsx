import { ChevronRight, Info, MapPin, PackageCheck, Truck } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { ShippingMessage } from '#/checkout/models/ShippingMessage'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { TimerZuno } from '#/core/components/TimerZuno'
import { ddmmyyyyToDateTime, hhmmToDateTime, parseServerDate, parseServerTime } from '#/core/functions/dates'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { read } from '#/core/models/read'
import { money } from '#/core/utils/money'
import { open } from '#/routes/dialogs'
import { push } from '#/routes/stack'
import styles from './SimulateShippingOptions.module.css'

/** How the cart can get to the address: by express, the usual way, and through a store. */
export function SimulateShippingOptions({ resume }: { resume: ResumeOrderModel }) {
  const { text, list, inner } = read(resume.shippingData)
  const express = Data.genericConfig.habilitaEntregaZuno && inner('opcaoDeEntregaZuno', optionOf)
  const [nearest] = resume.establishmentsPickup
  return (
    <section className={styles.card}>
      <div className={styles.address}>
        <MapPin size={22} aria-hidden />
        <p>
          <b>{text('endereco')}</b>
          Entregas disponíveis para este endereço
        </p>
      </div>
      {express && <Express option={express} now={text('dataAtual')} cutOff={text('horarioDeCorte')} />}
      {list('entregas', optionOf).map((option, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: deliveries have no other name than their place
        <Regular key={place} option={option} resume={resume} />
      ))}
      {nearest && <Pickup nearest={nearest} all={resume.establishmentsPickup} />}
    </section>
  )
}

type DeliveryOption = ReturnType<typeof optionOf>

function optionOf(json: unknown) {
  const { text, decimal, list } = read(json)
  return { title: text('titulo'), price: decimal('valor', null), shipments: list('entregas', shipmentOf) }
}

function shipmentOf(json: unknown) {
  const { text } = read(json)
  return { from: text('dataMinimaDaEntrega'), to: text('dataMaximaDaEntrega') }
}

function Express({ option, now, cutOff }: { option: DeliveryOption; now: string; cutOff: string }) {
  const day = ddmmyyyyToDateTime(option.shipments[0]?.to)
  const message = new ShippingMessage(day, day, 'simulaCart')
  const serverTime = parseServerTime(now) ?? new Date()
  return (
    <div className={styles.way}>
      <h2 className={styles.head}>
        <span>
          Entrega <ZunoMark height={16} />
        </span>
        {option.price !== null && <b className={styles.price}>{money(option.price)}</b>}
      </h2>
      <p className={styles.note}>Válido para pagamentos aprovados hoje</p>
      <div className={styles.forecast}>
        <Truck size={22} aria-hidden />
        <div>
          <b className={styles.good}>
            {message.deliveryForecast} {message.deliveryDate}
          </b>
          <TimerZuno now={serverTime} cutOff={hhmmToDateTime(cutOff, { dateNowFromNetwork: serverTime })} />
        </div>
      </div>
      <More onClick={() => push('ZunoDeliveryPage')}>Saiba mais</More>
    </div>
  )
}

function Regular({ option: { title, price, shipments }, resume }: { option: DeliveryOption; resume: ResumeOrderModel }) {
  const isWhole = title === 'Entrega Única'
  return (
    <div className={styles.way}>
      <h2 className={styles.head}>
        <span>
          Entrega <b>{isWhole ? 'Normal' : 'Fracionada'}</b>
        </span>
        {price ? <b className={styles.price}>{money(price)}</b> : <b className={styles.good}>Frete Grátis</b>}
      </h2>
      <div className={styles.forecast}>
        <Truck size={22} aria-hidden />
        <div>
          {resume.isEligibleZunoDelivery ? (
            <Forecast message={new ShippingMessage(dayOf(resume.minDeliveryDate), dayOf(resume.maxDeliveryDate), 'default')} />
          ) : (
            shipments.map(({ from, to }, place) => {
              const [first, last] = [parseServerDate(from), parseServerDate(to)]
              if (!first || !last) return null
              const message = new ShippingMessage(first, last, 'shipMode')
              // biome-ignore lint/suspicious/noArrayIndexKey: shipments have no other name than their place
              return <Forecast key={place} message={message} shipment={isWhole ? undefined : place + 1} />
            })
          )}
          <p className={styles.note}>Para pagamentos aprovados hoje</p>
        </div>
      </div>
      {resume.isFreeShippingException && (
        <button type="button" className={styles.exception} onClick={() => void open('AppAlertExceptionFreeShip')}>
          Produto com frete em exceção <u>entenda o motivo</u>
        </button>
      )}
    </div>
  )
}

function Pickup({ nearest, all }: { nearest: EstablishmentsPickupModel; all: EstablishmentsPickupModel[] }) {
  const day = parseServerDate(nearest.estimatedPickupDate)
  return (
    <div className={styles.way}>
      <h2 className={styles.head}>
        <b>Retira Loja</b>
        <b className={styles.good}>Grátis</b>
      </h2>
      <div className={styles.forecast}>
        <PackageCheck size={22} aria-hidden />
        <div>
          <p>
            <b className={styles.good}>Retire grátis</b> a partir de{' '}
            <b>
              {day
                ? new ShippingMessage(day, day).deliveryDate
                : `${nearest.time} ${nearest.time === 1 ? 'dia útil' : 'dias úteis'}`}
            </b>
          </p>
          <p className={styles.note}>Após confirmação do pagamento</p>
        </div>
      </div>
      <More onClick={() => push('AvailableStoresPage', { establishmentsPickup: all })}>saiba mais</More>
    </div>
  )
}

const dayOf = (date: string) => parseServerDate(date) ?? new Date()

/** With its number where the order comes in several shipments. */
const Forecast = ({ message: { deliveryForecast, deliveryDate }, shipment }: { message: ShippingMessage; shipment?: number }) => (
  <p>
    {shipment ? `• Entrega ${shipment} ${deliveryForecast.toLowerCase()}` : deliveryForecast} <b>{deliveryDate}</b>
  </p>
)

/** Takes taps anywhere on its way of delivery. */
const More = ({ onClick, children }: { onClick: () => unknown; children: string }) => (
  <button type="button" className={styles.more} onClick={() => void onClick()}>
    <Info size={16} aria-hidden />
    {children}
    <ChevronRight size={16} aria-hidden />
  </button>
)
