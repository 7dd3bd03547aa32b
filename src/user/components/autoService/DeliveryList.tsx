/*
 * Numbers the deliveries by their position in the array, starting at 1, so the order received
 * decides which number the customer sees. The id serves only as the row's key, and the index
 * replaces it if it is empty.
 */
import { ListRow } from '#/core/components/ListRow'
import { Panel } from '#/core/components/Panel'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import styles from './DeliveryList.module.css'

type Props = {
  /**
   * The number of products shown counts the entries in `items`, not their units.
   */
  deliveries: OrderDeliveryModel[]
  onTap: (delivery: OrderDeliveryModel) => unknown
}

/** Asks which delivery of an order the customer needs help with. */
export const DeliveryList = ({ deliveries, onTap }: Props) => (
  <>
    <h2>Selecione a entrega</h2>
    <Panel isPadded={false}>
      {deliveries.map((delivery, index) => (
        <ListRow
          key={delivery.id || index}
          title={
            <span className={styles.delivery}>
              Entrega <span className={styles.number}>{index + 1}</span> com {delivery.items.length} produtos
            </span>
          }
          onClick={() => onTap(delivery)}
        />
      ))}
    </Panel>
  </>
)
