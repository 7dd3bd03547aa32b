import { ChevronRight, Info, type LucideIcon, MapPin } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatMoney } from '#/core/utils/money'
import { open } from '#/routes/dialogs'
import styles from './DeliveryMethodInfo.module.css'

type Props = {
  title: ReactNode
  /** None where the service doesn't tell it; 0 reads as `freeText`. */
  price?: number | null
  freeText?: string
  /** Under the title. */
  note?: string
  icon: LucideIcon
  /** When it arrives, if anyone knows. */
  children: ReactNode
  /** What explains this way of delivery: a tap anywhere on it opens that. */
  infoLink?: { label: string; open: () => unknown }
  /** The product's free shipping doesn't reach this address. */
  isFreeShippingException?: boolean
}

/** One way for products to reach the customer. */
export function DeliveryMethodInfo(props: Props) {
  const { title, price, freeText = 'Frete Grátis', note, icon: Icon, children, infoLink, isFreeShippingException } = props
  return (
    <section className={styles.way}>
      <h3 className={styles.head}>
        <span>{title}</span>
        {price != null &&
          (price > 0 ? <b className={styles.price}>{formatMoney(price)}</b> : <b className={styles.good}>{freeText}</b>)}
      </h3>
      {note && <Note>{note}</Note>}
      {children && (
        <div className={styles.forecast}>
          <Icon size={22} aria-hidden />
          <div>{children}</div>
        </div>
      )}
      {isFreeShippingException && (
        <button type="button" className={styles.exception} onClick={() => void open('AppAlertExceptionFreeShip')}>
          Produto com frete em exceção <u>entenda o motivo</u>
        </button>
      )}
      {infoLink && (
        <button type="button" className={styles.more} onClick={() => void infoLink.open()}>
          <Info size={16} aria-hidden />
          {infoLink.label}
          <ChevronRight size={16} aria-hidden />
        </button>
      )}
    </section>
  )
}

export const Note = ({ children }: { children: ReactNode }) => <p className={styles.note}>{children}</p>

export const Highlight = ({ children }: { children: ReactNode }) => <b className={styles.good}>{children}</b>

/** Whose address the ways below it lead to. */
export const DeliveryAddress = ({ address }: { address: string }) => (
  <div className={styles.address}>
    <MapPin size={22} aria-hidden />
    <p>
      <b>{address}</b>
      Entregas disponíveis para este endereço
    </p>
  </div>
)
