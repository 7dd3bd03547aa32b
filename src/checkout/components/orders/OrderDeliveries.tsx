/*
 * Shows the deliveries of an order as expandable panels, with a summary in the header and an
 * `OrderDetailTile` as the body. The header depends on the kind of delivery: an exchange voucher,
 * a pickup, or a delivery to an address with its number and seller. Which panels are open is kept
 * here as a list of positions, so several can be open at once.
 */
import { type ReactNode, useState } from 'react'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { formatBusinessDays, shouldShowBusinessDays } from '#/user/models/orders/businessDays'
import type { OrderDelivery } from '#/user/models/orders/OrderDelivery'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import styles from './OrderDeliveries.module.css'
import { OrderDetailTile } from './OrderDetailTile'

export function OrderDeliveries({ order }: { order: OrderDetailModel }) {
  // Holds positions counted from 0, and the first delivery starts open. Opening the third panel
  // turns [0] into [0, 2], and closing the first then leaves [2].
  const [openPanels, setOpenPanels] = useState([0])
  return (
    <ExpansionPanelList
      panels={order.deliveries.map((delivery, index) => ({
        header: <Header order={order} delivery={delivery} number={index + 1} />,
        body: <OrderDetailTile order={order} delivery={delivery} />,
        isOpen: openPanels.includes(index),
      }))}
      onExpansion={(position, wasOpen) =>
        setOpenPanels(wasOpen ? openPanels.filter(panel => panel !== position) : [...openPanels, position])
      }
    />
  )
}

type HeaderProps = {
  order: OrderDetailModel
  delivery: OrderDelivery
  /** The position of the delivery, counted from 1. */
  number: number
}

/**
 * The order of the checks matters: an exchange comes first, so a delivery that is also marked as a
 * pickup still gets the exchange title. The number counts all deliveries of the order, so after a
 * pickup the next one is "ENTREGA 2", not 1.
 */
function Header({ order, delivery, number }: HeaderProps) {
  const { id, isExchange, isPickup, marketplace } = delivery
  if (isExchange) return <Title delivery={delivery}>Vale Troca</Title>
  if (isPickup) return <PickupHeader order={order} delivery={delivery} />
  return (
    <>
      <Title delivery={delivery}>
        ENTREGA {number} <DeliveryCode id={id} />
      </Title>
      {marketplace && (
        <span className={styles.seller}>
          Vendido e entregue por <b data-is-own={marketplace.companyName.includes('Torvale')}>{marketplace.companyName}</b>
        </span>
      )}
    </>
  )
}

/**
 * A sale made by a salesperson is titled with its sales channel, any other pickup with "RETIRA"
 * and its code. The note below is left out for goods bought in the store. Otherwise it names the
 * working days if `shouldShowBusinessDays` says so, or else reminds the customer of the QR code.
 */
function PickupHeader({ order, delivery }: Omit<HeaderProps, 'number'>) {
  const { sale } = order
  const { id, isBoughtInStore } = delivery
  // A sale by phone takes precedence over the channel's own name.
  const salesChannel = sale?.isByPhone ? 'Televendas' : sale?.channelName
  return (
    <>
      <Title delivery={delivery}>
        {sale?.isBySalesperson ? (
          salesChannel
        ) : (
          <>
            RETIRA <DeliveryCode id={id} />
          </>
        )}
      </Title>
      {!isBoughtInStore && (
        <span className={styles.note}>
          {shouldShowBusinessDays(order, delivery) ? (
            <>
              Previsão de retirada em até <b>{formatBusinessDays(delivery)}</b>
              <br />O boleto leva cerca de 3 dias úteis para ser confirmado e o prazo de retirada começa a contar após essa
              confirmação.
            </>
          ) : (
            'Tenha o QRCode em mãos para retirar o seu produto!'
          )}
        </span>
      )}
    </>
  )
}

function Title({ delivery, children }: { delivery: OrderDelivery; children: ReactNode }) {
  // Counts units, not rows: two of one product and one of another give "3 produtos". An empty
  // delivery gives "0 produtos".
  const count = delivery.items.reduce((sum, { quantity }) => sum + quantity, 0)
  return (
    <span className={styles.title}>
      {children} <span className={styles.dot}>•</span> {count} {count === 1 ? 'produto' : 'produtos'}
    </span>
  )
}

/**
 * Without an id, the brackets and the hash sign are left out too.
 */
const DeliveryCode = ({ id }: Pick<OrderDelivery, 'id'>) => id && <span className={styles.code}>(#{id})</span>
