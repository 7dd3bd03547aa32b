/*
 * Lists the chosen deliveries of an order inside one collapsible panel, each with a title, a
 * forecast and its products. The raw deliveries come from the checkout's `resumeOrderModel`, are
 * converted on each render, and go to `Delivery` together with their position and the total count.
 * The only state held here is whether the panel is open.
 */
import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { DeliveryItem } from '#/checkout/components/delivery/DeliveryItem'
import { ChosenDeliveryModel } from '#/checkout/models/orderSummary/ChosenDeliveryModel'
import { DottedLine } from '#/core/components/DottedLine'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { push } from '#/routes/stack'
import { DateDisplayText } from './DateDisplayText'
import styles from './orderSummary.module.css'

export function ChosenDeliveries() {
  const [isOpen, setOpen] = useState(false)
  const { resumeOrderModel } = useCheckout()
  // A missing order model and an empty list both end as an empty array, so the next line hides the
  // whole panel instead of showing a header with nothing below it.
  const deliveries = resumeOrderModel?.chosenOptionDeliveries.map(ChosenDeliveryModel.fromJson) ?? []
  // This return has to stay below the hooks, which must run in the same order on each render.
  if (!deliveries.length) return null
  return (
    <div className={styles.inner}>
      <ExpansionPanelList
        onExpansion={(_, wasOpen) => setOpen(!wasOpen)}
        panels={[
          {
            header: 'Ver detalhes da entrega',
            isOpen,
            body: deliveries.map((delivery, index) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: deliveries have no id
              <Delivery key={index} delivery={delivery} deliveryNumber={index + 1} deliveryCount={deliveries.length} />
            )),
          },
        ]}
      />
    </div>
  )
}

type Props = {
  delivery: ChosenDeliveryModel
  /** Counted from 1. */
  deliveryNumber: number
  deliveryCount: number
}

function Delivery({ delivery, deliveryNumber, deliveryCount }: Props) {
  // Express is a property of the whole order, so all its deliveries get the express title and lose
  // their free shipping text.
  const isExpress = !!useCheckout().resumeOrderModel?.isZunoDelivery
  // The title is compared as exact text. With any other wording, the delivery is numbered, even if
  // it is the only one.
  const isSingleDelivery = delivery.title === 'Entrega Única'
  // The second of three deliveries reads "Entrega 02 de 03".
  const numberedTitle = (
    <span>
      Entrega{' '}
      <b>
        {formatTwoDigits(deliveryNumber)} de {formatTwoDigits(deliveryCount)}
      </b>
    </span>
  )
  const ordinaryTitle = isSingleDelivery ? delivery.title : numberedTitle
  return (
    <div className={styles.delivery}>
      <h3 className={styles.head}>{isExpress ? <ExpressTitle /> : ordinaryTitle}</h3>
      <DateDisplayText delivery={delivery} />
      <DottedLine />
      {delivery.items.map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a product may be listed twice, with and without a warranty
        <DeliveryItem key={index} {...item} freeShippingText={isExpress ? null : item.freeShippingText} />
      ))}
    </div>
  )
}

const ExpressTitle = () => (
  <>
    <span>
      Entrega <ZunoMark height={16} />
    </span>
    <button type="button" className={styles.rules} onClick={() => void push('ZunoDeliveryPage')}>
      Confira as regras
      <ChevronRight size={16} aria-hidden />
    </button>
  </>
)

/**
 * Pads 3 to "03". Numbers with two or more digits stay as they are.
 */
const formatTwoDigits = (number: number) => String(number).padStart(2, '0')
