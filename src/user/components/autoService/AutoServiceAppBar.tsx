import { TopBar } from '#/core/components/TopBar'
import styles from './AutoServiceAppBar.module.css'

type Props = {
  orderId: string
  orderDate: string
  /** Runs instead of closing the page. `null` hides the back arrow. */
  onBack?: (() => void) | null
}

/** The top bar of all pages on which a customer gets help with an order. */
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
