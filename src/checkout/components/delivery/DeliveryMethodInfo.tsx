/*
 * Lays out the section for one delivery method: title and price, an optional note, the forecast
 * beside an icon, and optional buttons for the free shipping exception and the explanation.
 * Callers decide the content and this code only leaves out what is absent. The small components at
 * the end share its styles, so that callers can compose matching content.
 */
import { ChevronRight, Info, type LucideIcon, MapPin } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatMoney } from '#/core/utils/money'
import { openDialog } from '#/routes/dialogs'
import styles from './DeliveryMethodInfo.module.css'

type Props = {
  title: ReactNode
  /** Hidden if null or undefined. For 0, `freeText` is shown. */
  price?: number | null
  /**
   * Defaults to "Frete Grátis" only if undefined. An empty string is kept and leaves the price
   * blank.
   */
  freeText?: string
  note?: string
  /**
   * Drawn beside the children, so it disappears too if there are none. An element that renders
   * nothing still counts as children and keeps the icon.
   */
  icon: LucideIcon
  /** The delivery date, if it is known. */
  children: ReactNode
  /** A link to an explanation of this delivery method. A tap anywhere on the section opens it. */
  infoLink?: { label: string; open: () => unknown }
  /** True if the product's free shipping doesn't apply to this address. */
  isFreeShippingException?: boolean
}

export function DeliveryMethodInfo(props: Props) {
  // `icon` is renamed to `Icon` because JSX takes a lowercase tag for an HTML element, not for a
  // component held in a variable.
  const { title, price, freeText = 'Frete Grátis', note, icon: Icon, children, infoLink, isFreeShippingException } = props
  // A plain truthiness test would treat 0 as unknown and hide the free text. So null shows no
  // price, 0 shows `freeText`, and 12.5 shows the formatted amount.
  const isPriceKnown = price !== null && price !== undefined
  return (
    <section className={styles.way}>
      <h3 className={styles.head}>
        <span>{title}</span>
        {isPriceKnown &&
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
        <button type="button" className={styles.exception} onClick={() => void openDialog('AppAlertExceptionFreeShip')}>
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

/**
 * Uses the same style as the free shipping text in the head of the section.
 */
export const Highlight = ({ children }: { children: ReactNode }) => <b className={styles.good}>{children}</b>

export const DeliveryAddress = ({ address }: { address: string }) => (
  <div className={styles.address}>
    <MapPin size={22} aria-hidden />
    <p>
      <b>{address}</b>
      Entregas disponíveis para este endereço
    </p>
  </div>
)
