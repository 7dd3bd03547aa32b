import { TopBar } from '#/core/components/TopBar'
import styles from './AutoServiceAppBar.module.css'

type Props = {
  orderId: string
  orderDate: string
  /** Called when the customer taps the back arrow. By default, the page closes. `null` hides the arrow. */
  onBack?: (() => void) | null
}

/** The top bar of the pages that help with an order. */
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
