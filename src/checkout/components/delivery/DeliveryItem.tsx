import { Info, ShieldCheck, Truck } from 'lucide-react'
import styles from './DeliveryItem.module.css'

type Props = {
  quantity: number
  title: string
  hasWarranty?: boolean
  /** The text of the badge for free shipping. */
  freeShippingText?: string | null
  /** If true, a note says that the parts of the kit may arrive on different days. */
  isKit?: boolean
}

/** Shows for example "07 Furadeira". */
export const DeliveryItem = ({ quantity, title, hasWarranty, freeShippingText, isKit }: Props) => (
  <div className={styles.item}>
    <p className={styles.title}>
      <b>{String(quantity).padStart(2, '0')}</b> {title}
    </p>
    {isKit && (
      <p className={styles.note}>
        <Info size={14} aria-hidden />
        alguns itens do KIT podem chegar em datas diferentes.*
      </p>
    )}
    {(hasWarranty || freeShippingText) && (
      <p className={styles.badges}>
        {hasWarranty && (
          <span>
            <ShieldCheck size={14} aria-hidden />
            GARANTIA ESTENDIDA
          </span>
        )}
        {freeShippingText && (
          <span data-is-good>
            <Truck size={14} aria-hidden />
            {freeShippingText}
          </span>
        )}
      </p>
    )}
  </div>
)

export const SoldBy = ({ seller }: { seller?: string }) => (
  <p className={styles.seller}>Vendido e entregue por {seller ?? <b>Torvale</b>}</p>
)
