import { ArrowDown } from 'lucide-react'
import { formatMoney } from '#/core/utils/money'
import styles from './prices.module.css'

type OldPriceProps = {
  amount: number
  /** In per cent, shown without rounding. Some models keep it as a text, which is empty if there is no discount. */
  discount: number | string
}

/** Shows the former price and the discount if that is at least 5 %. Otherwise a list keeps an empty line, so that cards align. */
export function OldPrice({ amount, discount }: OldPriceProps) {
  return (
    <p className={styles.old}>
      {Number(discount) >= 5 && amount > 0 && (
        <>
          <s>DE: {formatMoney(amount)}</s>
          <span className={styles.discount}>
            <ArrowDown size={12} strokeWidth={3} aria-hidden />
            {discount}%
          </span>
        </>
      )}
    </p>
  )
}

/** The price for Pix or a payment slip (boleto). */
export function CashPrice({ amount }: { amount: number }) {
  const text = formatMoney(amount)
  return (
    <p className={styles.price}>
      <small>{text.slice(0, 2)}</small>
      {text.slice(2)}
    </p>
  )
}

type PaymentLinesProps = {
  /** The number of instalments. */
  count: number
  /** The amount of each instalment. */
  value: number
  total: number
  /** True if the product costs the same in instalments as in cash. */
  isPma: boolean
}

export const PaymentLines = (props: PaymentLinesProps) => (
  <div className={styles.payment}>
    {!props.isPma && (
      <p className={styles.cash}>
        à vista no <b>Pix</b> ou no <b>Boleto</b>
      </p>
    )}
    <p>{renderInstallments(props)}</p>
  </div>
)

function renderInstallments({ count, value, total, isPma }: PaymentLinesProps) {
  const amount = <b>{formatMoney(value)}</b>
  const plan = (
    <>
      <b>{count}x</b> de {amount}
    </>
  )
  if (isPma && count === 1) return 'à vista sem juros no cartão'
  if (isPma) return <>à vista ou em {count > 1 ? plan : amount} sem juros no cartão</>
  if (count < 2) return <>ou {amount} sem juros no cartão</>
  return (
    <>
      ou <b>{formatMoney(total)}</b> em {plan} sem juros no cartão
    </>
  )
}
