import { QrCode, Timer } from 'lucide-react'
import { TimerOutletWidget } from '#/core/components/TimerOutletWidget'
import { parseClockTime } from '#/core/functions/dates'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { push } from '#/routes/stack'
import styles from './strips.module.css'

/** What holds only for the holder of a code: for a time when it comes from the outlet. */
export function ExclusiveOffer({ controller }: { controller: ProductDetailController }) {
  const { product, isInStock, showOutlet, outletExpired } = controller
  if (!product?.ppl.active || !isInStock) return null
  if (!product.ppl.isOutlet) return <Ppl />
  if (!showOutlet || outletExpired) return null
  // an offer without an end is over
  const end = product.ppl.validity ? parseClockTime(product.ppl.validity) : 0
  if (Number.isNaN(end)) return null
  const endOffer = () => {
    controller.hiddenOutlet()
    void controller.fetchProduct()
  }
  return (
    <TimerOutletWidget end={end} onEnd={endOffer}>
      {left => (
        <p className={`${styles.strip} ${styles.timer}`}>
          <Timer size={22} aria-hidden />
          <span>
            Termina em: <b>{left}</b>
          </span>
        </p>
      )}
    </TimerOutletWidget>
  )
}

const Ppl = () => (
  <button type="button" className={`${styles.strip} ${styles.exclusive}`} onClick={() => void push('PplPage')}>
    <QrCode size={26} aria-hidden />
    <span>
      <b>Preço exclusivo</b>
    </span>
    <u>Confira as regras</u>
  </button>
)
