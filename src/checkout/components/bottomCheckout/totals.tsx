import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import { Amount } from '#/core/components/Amount'
import { IconButton } from '#/core/components/IconButton'
import { formatMoney } from '#/core/utils/money'
import { push } from '#/routes/stack'
import styles from './totals.module.css'

/** A label and an amount: one line of the bar at the bottom of the checkout steps. */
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
  /** The amount of one instalment. */
  value: number
  highlight?: boolean
}

export const BottomQtdInstallments = ({ count, value, highlight = false }: InstallmentsProps) => (
  <p className={`${styles.aside} ${styles.instalments}`} data-highlight={highlight}>
    em até <span className={styles.plan}>{`${count}x de ${formatMoney(value)}`}</span> sem juros
  </p>
)

/** A small text below an amount, such as "à vista no pix ou boleto". It is green unless `isHighlighted` is false. */
export const BottomNote = ({ isHighlighted = true, children }: { isHighlighted?: boolean; children: ReactNode }) => (
  <p className={styles.aside} data-highlight={isHighlighted}>
    {children}
  </p>
)

type TotalsProps = {
  totalValue: number
  /** The total if the customer pays in instalments. It equals `totalValue` if paying at once isn't cheaper. */
  totalValueDeadline: number
  /** The instalment plan with the most instalments without interest. */
  plan?: { count: number; value: number }
  cashNote?: string
}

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
  /** Undefined if the freight isn't calculated yet. For 0, `freeText` is shown. */
  value: number | undefined
  freeText?: string
  /** The store where the customer picks the order up. */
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

export const BottomDiscount = ({ label, value }: { label: ReactNode; value: number }) => (
  <BottomLine label={label}>
    <b>- {formatMoney(value)}</b>
  </BottomLine>
)

/** A button that opens the rules for coupons and vouchers, or for loyalty points. */
export const BottomKudoraInformation = ({ isCoupon = false }: { isCoupon?: boolean }) => (
  <IconButton
    label={isCoupon ? 'Regras dos cupons' : 'Regras dos Kudora'}
    className={styles.information}
    onClick={() => void push(isCoupon ? 'CouponRulesPage' : 'KudoraRegulation')}
  >
    <Info size={14} />
  </IconButton>
)
