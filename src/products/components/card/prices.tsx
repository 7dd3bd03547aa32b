import { ArrowDown } from 'lucide-react'
import { formatMoney } from '#/core/utils/money'
import styles from './prices.module.css'

type OldPriceProps = {
  amount: number
  /** Per cent, as it is shown. */
  discount: number | string
}

/** The former price and what is saved; keeps its room when little or nothing is: the prices of neighbours stand on one line. */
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

/** What the product costs by PIX or billet. */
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
  /** The instalments: how many, of how much, and what they come to. */
  count: number
  value: number
  total: number
  /** The cash price holds for instalments too. */
  isPma: boolean
}

/** How it can be paid. */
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
  const each = <b>{formatMoney(value)}</b>
  const times = (
    <>
      <b>{count}x</b> de {each}
    </>
  )
  if (isPma && count === 1) return 'à vista sem juros no cartão'
  if (isPma) return <>à vista ou em {count > 1 ? times : each} sem juros no cartão</>
  if (count < 2) return <>ou {each} sem juros no cartão</>
  return (
    <>
      ou <b>{formatMoney(total)}</b> em {times} sem juros no cartão
    </>
  )
}
