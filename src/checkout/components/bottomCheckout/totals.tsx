import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { Amount } from '#/core/components/Amount'
import { IconButton } from '#/core/components/IconButton'
import { money } from '#/core/utils/money'
import { push } from '#/routes/stack'
import styles from './totals.module.css'

// The lines that the bars at the foot of the checkout's pages are made of.

/** A name at the left, its value at the right. */
export const BottomLine = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <div className={styles.line}>
    <span>{label}</span>
    {children}
  </div>
)

export const BottomQtdValueProducts = ({ count, value }: { count: number; value: number }) => (
  <BottomLine label={`Produtos (${count})`}>
    <b>{money(value)}</b>
  </BottomLine>
)

export const BottomSubTotalValueDeadline = ({ value }: { value: number }) => (
  <p className={styles.aside}>
    <b>ou {money(value)} à prazo</b>
  </p>
)

/** Never below zero. */
export const BottomTotalValue = ({ value }: { value: number }) => (
  <span className={styles.total}>
    <Amount value={Math.max(0, value)} />
  </span>
)

export const BottomTotalValueDeadline = ({ value }: { value: number }) => (
  <p className={`${styles.aside} ${styles.instalments}`}>
    ou <b>{money(value)}</b> à prazo
  </p>
)

type InstallmentsProps = {
  count: number
  /** Of one instalment. */
  value: number
  highlight?: boolean
}

export const BottomQtdInstallments = ({ count, value, highlight = false }: InstallmentsProps) => (
  <p className={`${styles.aside} ${styles.instalments}`} data-highlight={highlight}>
    em até <span className={styles.plan}>{`${count}x de ${money(value)}`}</span> sem juros
  </p>
)

/** What stands under an amount; a good price is green. */
export const BottomNote = ({ isGood = true, children }: { isGood?: boolean; children: ReactNode }) => (
  <p className={styles.aside} data-highlight={isGood}>
    {children}
  </p>
)

type TotalsProps = {
  cash: number
  /** Like `cash` where there is but one price. */
  deadline: number
  /** The longest one without interest, where that is sure. */
  plan?: { count: number; value: number }
  /** Under the cash price. */
  note?: string
}

/** The total in cash and in instalments. */
export function BottomTotals({ cash, deadline, plan, note = 'à vista no pix ou boleto' }: TotalsProps) {
  const isSamePrice = cash === deadline
  return (
    <>
      <BottomLine label="Total">
        <BottomTotalValue value={cash} />
      </BottomLine>
      {!isSamePrice && (
        <>
          <BottomNote>{note}</BottomNote>
          <BottomTotalValueDeadline value={deadline} />
        </>
      )}
      {plan && <BottomQtdInstallments {...plan} highlight={isSamePrice} />}
    </>
  )
}

type ShippingProps = {
  /** None when nobody knows it; 0 reads as `free`. */
  value: number | undefined
  free?: string
  /** Where the order is picked up, when it is. */
  store?: string
}

export const BottomShipping = ({ value, free = 'Frete Grátis', store }: ShippingProps) => (
  <BottomLine label="Frete">
    {value ? (
      <b>{money(value)}</b>
    ) : (
      <span className={styles.shipping} data-is-known={value !== undefined}>
        <b>{value === undefined ? 'Não Calculado' : free}</b>
        {store && value !== undefined && <small>Retira - {store}</small>}
      </span>
    )}
  </BottomLine>
)

/** What coupon, voucher or points take off: of a price in cash no more than that price. */
export const BottomDiscount = ({ label, most = Number.POSITIVE_INFINITY }: { label: ReactNode; most?: number }) => (
  <BottomLine label={label}>
    <b>- {money(Math.min(useCheckout().appliedDiscountValue, most))}</b>
  </BottomLine>
)

/** Leads to the rules of the loyalty points, or to those of coupons and vouchers. */
export const BottomKudoraInformation = ({ isCoupon = false }: { isCoupon?: boolean }) => (
  <IconButton
    label={isCoupon ? 'Regras dos cupons' : 'Regras dos Kudora'}
    className={styles.information}
    onClick={() => void push(isCoupon ? 'CouponRulesPage' : 'KudoraRegulation')}
  >
    <Info size={14} />
  </IconButton>
)
