/*
 * Turns one freight answer into a block for each way of delivery. `DeliveryWays` shows the
 * address, then `Express`, `Normal` and `Pickup`, each of which reads its part of the same
 * `freight`. The controller adds what may have changed since the answer: the current quantity and
 * the product. Nothing is stored here; new data comes from `onRefresh` or `reloadPriceAndFreight`.
 */
import { PackageCheck, Truck } from 'lucide-react'
import { Data } from '#/appConfig/Data'
import { DeliveryAddress, DeliveryMethodInfo, Highlight, Note } from '#/checkout/components/delivery/DeliveryMethodInfo'
import { ExpressDeliveryInfo } from '#/checkout/components/delivery/ExpressDeliveryInfo'
import { formatPickupDay } from '#/checkout/components/delivery/formatPickupDay'
import { formatWorkingDays } from '#/core/functions/dates'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { reloadPriceAndFreight } from '#/products/controllers/product/calculateShipping'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import { push } from '#/routes/stack'
import styles from './DeliveryWays.module.css'

type Props = {
  controller: ProductDetailController
  freight: FreightDetailModel
}

type WaysProps = Props & {
  /** Loads the ways of delivery again, for the current quantity. */
  onRefresh: () => unknown
}

/** The ways to get the product to a postal code: express delivery, normal delivery and pickup at a store. */
export function DeliveryWays({ controller, freight, onRefresh }: WaysProps) {
  // This `quantity` is the one the freight was calculated for. If it is 1 and the customer has
  // since chosen 2, the button "Calculado para 1 unidade. Atualizar" appears, and the old prices
  // stay below it until the new answer arrives.
  const { address, quantity, establishmentsPickup } = freight
  return (
    <>
      {address && <DeliveryAddress address={address} />}
      {quantity !== controller.quantity && (
        <button type="button" className={styles.outdated} onClick={() => void onRefresh()}>
          Calculado para {quantity} {quantity === 1 ? 'unidade' : 'unidades'}. <u>Atualizar</u>
        </button>
      )}
      <Express controller={controller} freight={freight} />
      <Normal freight={freight} />
      {establishmentsPickup[0] && <Pickup first={establishmentsPickup[0]} all={establishmentsPickup} />}
    </>
  )
}

function Express({ controller, freight: { zunousDeliveryOption: option, actualDateTime } }: Props) {
  // Both the product and the store's configuration must allow express delivery. An `option` in the
  // answer isn't enough.
  const isExpressPossible = controller.product?.expressDelivery && Data.genericConfig.habilitaEntregaZuno
  if (!option || !isExpressPossible) return null
  const { shippingMessage, cutoffTimeDateTime, calculatedShippingValue } = option
  return (
    <ExpressDeliveryInfo
      price={calculatedShippingValue}
      message={shippingMessage}
      rulesLabel="Confira as regras"
      now={actualDateTime}
      cutOff={cutoffTimeDateTime}
      onEnd={() => void reloadPriceAndFreight(controller)}
    />
  )
}

function Normal({ freight }: { freight: FreightDetailModel }) {
  const { freightValue, shippingMessage, time, exibitionDate, exceptionFreeShipping } = freight
  // `time` is compared with null because 0 days is a forecast too. `shippingMessage` takes
  // precedence over `time`, so the days appear only without a message. If there is only an
  // `exibitionDate`, just the note about the payment is shown.
  const hasForecast = shippingMessage || time !== null || exibitionDate
  return (
    <DeliveryMethodInfo
      title={
        <>
          Entrega <b>Normal</b>
        </>
      }
      price={freightValue}
      icon={Truck}
      isFreeShippingException={exceptionFreeShipping}
    >
      {hasForecast && (
        <>
          {shippingMessage && (
            <p>
              {shippingMessage.deliveryForecast} <b>{shippingMessage.deliveryDate}</b>
            </p>
          )}
          {!shippingMessage && time !== null && (
            <p>
              Receba em até <b>{formatWorkingDays(time)}.</b>
            </p>
          )}
          <Note>Para pagamentos aprovados hoje</Note>
        </>
      )}
    </DeliveryMethodInfo>
  )
}

/**
 * `first` is `all[0]`, passed separately because the caller has already checked that it exists.
 * With an empty list, `Pickup` isn't drawn.
 */
type PickupProps = {
  first: EstablishmentsPickupModel
  all: EstablishmentsPickupModel[]
}

/**
 * The day shown is that of the first store in the list. Nothing here sorts the stores, so their
 * order in the answer decides it.
 */
function Pickup({ first, all }: PickupProps) {
  return (
    <DeliveryMethodInfo
      title="Retirar Loja"
      price={0}
      freeText="Retire Grátis"
      icon={PackageCheck}
      infoLink={{
        label: 'Confira as regras e lojas disponíveis',
        open: () => push('AvailableStoresPage', { establishmentsPickup: all }),
      }}
    >
      <p>
        <Highlight>Retire grátis</Highlight> a partir de <b>{formatPickupDay(first)}</b>
      </p>
      <Note>Após confirmação do pagamento</Note>
    </DeliveryMethodInfo>
  )
}
