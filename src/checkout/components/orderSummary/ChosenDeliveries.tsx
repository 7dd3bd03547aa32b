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

/** What comes when; closed at first. */
export function ChosenDeliveries() {
  const [isOpen, setOpen] = useState(false)
  const { resumeOrderModel } = useCheckout()
  const deliveries = resumeOrderModel?.chosenOptionDeliveries.map(ChosenDeliveryModel.fromJson) ?? []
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
              // biome-ignore lint/suspicious/noArrayIndexKey: deliveries have no other name than their place
              <Delivery key={index} delivery={delivery} deliveryNumber={index + 1} count={deliveries.length} />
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
  count: number
}

function Delivery({ delivery, deliveryNumber, count }: Props) {
  const isExpress = !!useCheckout().resumeOrderModel?.isZunoDelivery
  return (
    <div className={styles.delivery}>
      <h3 className={styles.head}>
        {isExpress ? (
          <>
            <span>
              Entrega <ZunoMark height={16} />
            </span>
            <button type="button" className={styles.rules} onClick={() => void push('ZunoDeliveryPage')}>
              Confira as regras
              <ChevronRight size={16} aria-hidden />
            </button>
          </>
        ) : delivery.title === 'Entrega Única' ? (
          delivery.title
        ) : (
          <span>
            Entrega{' '}
            <b>
              {formatTwoDigits(deliveryNumber)} de {formatTwoDigits(count)}
            </b>
          </span>
        )}
      </h3>
      <DateDisplayText delivery={delivery} />
      <DottedLine />
      {delivery.items.map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same product may come twice, with and without a warranty
        <DeliveryItem key={index} {...item} freeShipping={isExpress ? null : item.freeShipping} />
      ))}
    </div>
  )
}

const formatTwoDigits = (number: number) => String(number).padStart(2, '0')
