import { QrCode, Timer } from 'lucide-react'
import { TimerOutletWidget } from '#/core/components/TimerOutletWidget'
import { parseBrazilianDateTimeToMs } from '#/core/functions/dates'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { pollAndReplaceEndedOffer } from '#/products/controllers/product/pollAndReplaceEndedOffer'
import { push } from '#/routes/stack'
import styles from './strips.module.css'

/** Says that the price is exclusive. For an outlet offer it shows a countdown to the end instead. */
export function ExclusiveOffer({ controller }: { controller: ProductDetailController }) {
  const { product, isInStock } = controller
  if (!product?.ppl.active || !isInStock) return null
  const { isOutlet, validity } = product.ppl
  const priceLabel = isOutlet ? null : <ExclusivePrice />
  // if the service sends no end time for an outlet offer, the offer counts as over (0), so that the page loads the current price
  const end = isOutlet && !validity ? 0 : parseBrazilianDateTimeToMs(validity)
  const isEndUnknown = Number.isNaN(end)
  if (isEndUnknown) return priceLabel
  return (
    <TimerOutletWidget end={end} onEnd={() => void pollAndReplaceEndedOffer(controller)} contentAfterEnd={priceLabel}>
      {timeLeft => priceLabel ?? <OutletCountdown timeLeft={timeLeft} />}
    </TimerOutletWidget>
  )
}

const OutletCountdown = ({ timeLeft }: { timeLeft: string }) => (
  <p className={`${styles.strip} ${styles.timer}`}>
    <Timer size={22} aria-hidden />
    <span>
      Termina em: <b>{timeLeft}</b>
    </span>
  </p>
)

const ExclusivePrice = () => (
  <button type="button" className={`${styles.strip} ${styles.exclusive}`} onClick={() => void push('PplPage')}>
    <QrCode size={26} aria-hidden />
    <span>
      <b>Preço exclusivo</b>
    </span>
    <u>Confira as regras</u>
  </button>
)
