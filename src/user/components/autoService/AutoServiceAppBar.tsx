import { TopBar } from '#/core/components/TopBar'
import styles from './AutoServiceAppBar.module.css'

type Props = {
  orderId: string
  orderDate: string
  /** In place of leaving the page; `null` leaves out the arrow. */
  onBack?: (() => void) | null
}

/** The bar of every page that helps with an order. */
export const AutoServiceAppBar = ({ orderId, orderDate, onBack }: Props) => (
  <TopBar
    isTitleLeading
    onBack={onBack}
    title={
      <>
        Pedido Nº {orderId}
        {orderDate && <small className={styles.date}>{orderDate}</small>}
      </>
    }
  />
)
