import { ChevronRight, Info, MapPin, PackageCheck, Truck } from 'lucide-react'
import type { ReactNode } from 'react'
import { Data } from '#/appConfig/Data'
import { ShippingMessage } from '#/checkout/models/ShippingMessage'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { TimerZuno } from '#/core/components/TimerZuno'
import { parseServerDate } from '#/core/functions/dates'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { money } from '#/core/utils/money'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import { open } from '#/routes/dialogs'
import { push } from '#/routes/stack'
import styles from './DeliveryWays.module.css'

type Props = {
  controller: ProductDetailController
  freight: FreightDetailModel
}

/** The ways to a postal code: by express, the usual one, and through a store. */
export function DeliveryWays({ controller, freight }: Props) {
  const { address, quantity, establishmentsPickup } = freight
  return (
    <>
      {address && (
        <div className={styles.address}>
          <MapPin size={22} aria-hidden />
          <p>
            <b>{address}</b>
            Entregas disponíveis para este endereço
          </p>
        </div>
      )}
      {quantity !== controller.quantity && (
        <button type="button" className={styles.outdated} onClick={() => void controller.calculateShipping()}>
          Calculado para {quantity} {quantity === 1 ? 'unidade' : 'unidades'}. <u>Atualizar</u>
        </button>
      )}
      <Express controller={controller} freight={freight} />
      <Normal freight={freight} />
      {establishmentsPickup[0] && <Pickup first={establishmentsPickup[0]} all={establishmentsPickup} />}
    </>
  )
}

/** The service counts the cut-off by a clock that runs three hours behind. */
const clockDifference = 3 * 60 * 60 * 1000

function Express({ controller, freight: { zunousDeliveryOption: option, actualDateTime } }: Props) {
  if (!option || !controller.product?.expressDelivery || !Data.genericConfig.habilitaEntregaZuno) return null
  const { shippingMessage, cutoffTimeDateTime, calculatedShippingValue } = option
  return (
    <section className={styles.way}>
      <Head price={calculatedShippingValue}>
        Entrega <ZunoMark height={16} />
      </Head>
      <p className={styles.note}>Válido para pagamentos aprovados hoje</p>
      <Forecast icon={<Truck size={22} aria-hidden />}>
        <b className={styles.good}>
          {shippingMessage.deliveryForecast} {shippingMessage.deliveryDate}
        </b>
        <TimerZuno
          now={actualDateTime}
          cutOff={new Date(cutoffTimeDateTime.getTime() - clockDifference)}
          onEnd={() => void controller.refreshAfterCutOff()}
        />
      </Forecast>
      <More onClick={() => push('ZunoDeliveryPage')}>Confira as regras</More>
    </section>
  )
}

function Normal({ freight }: { freight: FreightDetailModel }) {
  const { freightValue, shippingMessage, time, exibitionDate, exceptionFreeShipping } = freight
  return (
    <section className={styles.way}>
      <Head price={freightValue}>
        Entrega <b>Normal</b>
      </Head>
      {(shippingMessage || time !== null || exibitionDate) && (
        <Forecast icon={<Truck size={22} aria-hidden />}>
          {shippingMessage ? (
            <span>
              {shippingMessage.deliveryForecast} <b>{shippingMessage.deliveryDate}</b>
            </span>
          ) : (
            time !== null && (
              <span>
                Receba em até <b>{workingDays(time, time < 2)}.</b>
              </span>
            )
          )}
          <span className={styles.note}>Para pagamentos aprovados hoje</span>
        </Forecast>
      )}
      {exceptionFreeShipping && (
        <button type="button" className={styles.exception} onClick={() => void open('AppAlertExceptionFreeShip')}>
          Produto com frete em exceção <u>entenda o motivo</u>
        </button>
      )}
    </section>
  )
}

type PickupProps = {
  first: EstablishmentsPickupModel
  all: EstablishmentsPickupModel[]
}

function Pickup({ first: { estimatedPickupDate, time }, all }: PickupProps) {
  const day = parseServerDate(estimatedPickupDate)
  return (
    <section className={styles.way}>
      <Head price={0} free="Retire Grátis">
        Retirar Loja
      </Head>
      <Forecast icon={<PackageCheck size={22} aria-hidden />}>
        <span>
          <b className={styles.good}>Retire grátis</b> a partir de{' '}
          <b>{day ? new ShippingMessage(day, day).deliveryDate : workingDays(time, time === 1)}</b>
        </span>
        <span className={styles.note}>Após confirmação do pagamento</span>
      </Forecast>
      <More onClick={() => push('AvailableStoresPage', { establishmentsPickup: all })}>
        Confira as regras e lojas disponíveis
      </More>
    </section>
  )
}

const workingDays = (days: number, isOne: boolean) => `${days} ${isOne ? 'dia útil' : 'dias úteis'}`

const Head = ({ price, free = 'Frete Grátis', children }: { price: number; free?: string; children: ReactNode }) => (
  <h3 className={styles.head}>
    <span>{children}</span>
    {price > 0 ? <b className={styles.price}>{money(price)}</b> : <b className={styles.good}>{free}</b>}
  </h3>
)

const Forecast = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <div className={styles.forecast}>
    {icon}
    <div>{children}</div>
  </div>
)

/** Takes taps anywhere on its way of delivery. */
const More = ({ onClick, children }: { onClick: () => unknown; children: string }) => (
  <button type="button" className={styles.more} onClick={() => void onClick()}>
    <Info size={16} aria-hidden />
    {children}
    <ChevronRight size={16} aria-hidden />
  </button>
)
