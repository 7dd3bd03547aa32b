import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { Amount } from '#/core/components/Amount'
import { IconButton } from '#/core/components/IconButton'
import { formatMoney } from '#/core/utils/money'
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
    <b>{formatMoney(value)}</b>
  </BottomLine>
)

export const BottomSubTotalValueDeadline = ({ value }: { value: number }) => (
  <p className={styles.aside}>
    <b>ou {formatMoney(value)} à prazo</b>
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
    ou <b>{formatMoney(value)}</b> à prazo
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
    em até <span className={styles.plan}>{`${count}x de ${formatMoney(value)}`}</span> sem juros
  </p>
)

/** What stands under an amount; a good price is green. */
export const BottomNote = ({ isHighlighted = true, children }: { isHighlighted?: boolean; children: ReactNode }) => (
  <p className={styles.aside} data-highlight={isHighlighted}>
    {children}
  </p>
)

type TotalsProps = {
  totalValue: number
  /** Like `totalValue` where there is but one price. */
  totalValueDeadline: number
  /** The longest one without interest, where that is sure. */
  plan?: { count: number; value: number }
  /** Under the cash price. */
  cashNote?: string
}

/** The total in cash and in instalments. */
export function BottomTotals({ totalValue, totalValueDeadline, plan, cashNote = 'à vista no pix ou boleto' }: TotalsProps) {
  const isSamePrice = totalValue === totalValueDeadline
  return (
    <>
      <BottomLine label="Total">
        <BottomTotalValue value={totalValue} />
      </BottomLine>
      {!isSamePrice && (
        <>
          <BottomNote>{cashNote}</BottomNote>
          <BottomTotalValueDeadline value={totalValueDeadline} />
        </>
      )}
      {plan && <BottomQtdInstallments {...plan} highlight={isSamePrice} />}
    </>
  )
}

type ShippingProps = {
  /** None when nobody knows it; 0 reads as `freeText`. */
  value: number | undefined
  freeText?: string
  /** Where the order is picked up, when it is. */
  storeName?: string
}

export const BottomShipping = ({ value, freeText = 'Frete Grátis', storeName }: ShippingProps) => (
  <BottomLine label="Frete">
    {value ? (
      <b>{formatMoney(value)}</b>
    ) : (
      <span className={styles.shipping} data-is-known={value !== undefined}>
        <b>{value === undefined ? 'Não Calculado' : freeText}</b>
        {storeName && value !== undefined && <small>Retira - {storeName}</small>}
      </span>
    )}
  </BottomLine>
)

/** What coupon, voucher or points take off: of a price in cash no more than that price. */
export const BottomDiscount = ({ label, maxDiscount = Number.POSITIVE_INFINITY }: { label: ReactNode; maxDiscount?: number }) => (
  <BottomLine label={label}>
    <b>- {formatMoney(Math.min(useCheckout().appliedDiscountValue, maxDiscount))}</b>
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
