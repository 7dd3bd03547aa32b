/*
 * Turns a product's amounts into three pieces of a card: the former price with its discount, the
 * cash price, and the ways to pay. They share no state and can be placed independently. The flag
 * bitPMA decides how the payment lines are worded.
 */
import { ArrowDown } from 'lucide-react'
import { money } from '#/core/utils/money'
import type { ProductHomeModel } from '#/products/models/home/ProductHomeModel'
import styles from './prices.module.css'

/**
 * Leaves out trackingUrl, which nothing here reads, so that a product without it is accepted too.
 */
type Product = Omit<ProductHomeModel, 'trackingUrl'>

/** The former price and what is saved; keeps its room when little or nothing is. */
export function OldPrice({ product: { precoDe, descontoPromocao } }: { product: Product }) {
  // The limit applies to the exact discount, the text to the rounded one: 4.9 leaves the line
  // empty and 5.9 shows 5%.
  return (
    <p className={styles.old}>
      {descontoPromocao >= 5 && precoDe > 0 && (
        <>
          <s>DE: {money(precoDe)}</s>
          <span className={styles.discount}>
            <ArrowDown size={12} strokeWidth={3} aria-hidden />
            {Math.floor(descontoPromocao)}%
          </span>
        </>
      )}
    </p>
  )
}

/** What the product costs by PIX or billet. */
export function CashPrice({ amount }: { amount: number }) {
  // The first two characters are taken as the currency sign and set small: "R$ 99,90" gives "R$"
  // and " 99,90".
  const text = money(amount)
  return (
    <p className={styles.price}>
      <small>{text.slice(0, 2)}</small>
      {text.slice(2)}
    </p>
  )
}

/** How it can be paid. */
export function PaymentLines({ product }: { product: Product }) {
  // With bitPMA the Pix and Boleto line is dropped, and the sentence from installments says "à
  // vista" itself.
  return (
    <div className={styles.payment}>
      {!product.bitPMA && (
        <p className={styles.cash}>
          à vista no <b>Pix</b> ou no <b>Boleto</b>
        </p>
      )}
      <p>{installments(product)}</p>
    </div>
  )
}

function installments({ bitPMA, installmentPaymentQuantity: count, installmentPaymentValue, preco }: Product) {
  const value = <b>{money(installmentPaymentValue)}</b>
  const times = (
    <>
      <b>{count}x</b> de {value}
    </>
  )
  // The order matters: this single-payment case must come before the general bitPMA case, which
  // would offer the same payment twice.
  if (bitPMA && count === 1) return 'à vista sem juros no cartão'
  if (bitPMA) return <>à vista ou em {count > 1 ? times : value} sem juros no cartão</>
  if (count < 2) return <>ou {value} sem juros no cartão</>
  // Two or more instalments without bitPMA: 12 of 100 with a preco of 1200 read "ou R$ 1.200,00 em
  // 12x de R$ 100,00 sem juros no cartão".
  return (
    <>
      ou <b>{money(preco)}</b> em {times} sem juros no cartão
    </>
  )
}
