import { QrCode, Timer } from 'lucide-react'
import { TimerOutletWidget } from '#/core/components/TimerOutletWidget'
import { parseClockTime } from '#/core/functions/dates'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { replaceEndedOffer } from '#/products/controllers/product/replaceEndedOffer'
import { push } from '#/routes/stack'
import styles from './strips.module.css'

/** What holds only for the holder of a code, and for a time: that of an outlet offer is counted down. */
export function ExclusiveOffer({ controller }: { controller: ProductDetailController }) {
  const { product, isInStock } = controller
  if (!product?.ppl.active || !isInStock) return null
  const { isOutlet, validity } = product.ppl
  // an outlet offer without an end is over
  const end = validity ? parseClockTime(validity) : isOutlet ? 0 : Number.NaN
  if (Number.isNaN(end)) return isOutlet ? null : <Ppl />
  return (
    <TimerOutletWidget end={end} onEnd={() => void replaceEndedOffer(controller)} ended={!isOutlet && <Ppl />}>
      {left => (isOutlet ? <OutletCountdown left={left} /> : <Ppl />)}
    </TimerOutletWidget>
  )
}

const OutletCountdown = ({ left }: { left: string }) => (
  <p className={`${styles.strip} ${styles.timer}`}>
    <Timer size={22} aria-hidden />
    <span>
      Termina em: <b>{left}</b>
    </span>
  </p>
)

const Ppl = () => (
  <button type="button" className={`${styles.strip} ${styles.exclusive}`} onClick={() => void push('PplPage')}>
    <QrCode size={26} aria-hidden />
    <span>
      <b>Preço exclusivo</b>
    </span>
    <u>Confira as regras</u>
  </button>
)
