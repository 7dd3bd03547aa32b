import { QrCode, Timer } from 'lucide-react'
import { useState } from 'react'
import { useCountdown } from '#/core/components/useCountdown'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { push } from '#/routes/stack'
import styles from './strips.module.css'

/** What holds only for the holder of a code: for a time when it comes from the outlet. */
export function ExclusiveOffer({ controller }: { controller: ProductDetailController }) {
  const { product, isInStock, showOutlet, outletExpired } = controller
  if (!product?.ppl.active || !isInStock) return null
  if (!product.ppl.isOutlet) return <Ppl />
  if (!showOutlet || outletExpired) return null
  const end = endOf(product.ppl.validity)
  return Number.isNaN(end) ? null : <OutletTimer key={end} controller={controller} end={end} />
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

function OutletTimer({ controller, end }: { controller: ProductDetailController; end: number }) {
  // an offer that has ended by now ends with the first second, as every other
  const [span] = useState(() => Math.max(1000, end - Date.now()))
  const left = useCountdown(span, () => {
    controller.hiddenOutlet()
    void controller.fetchProduct()
  })
  return (
    <p className={`${styles.strip} ${styles.timer}`}>
      <Timer size={22} aria-hidden />
      <span>
        Termina em: <b>{remaining(Math.round(left / 1000))}</b>
      </span>
    </p>
  )
}

/** "2 dias", then "05:03:09". */
export function remaining(seconds: number) {
  const days = Math.floor(seconds / 86_400)
  if (days) return `${days} ${days === 1 ? 'dia' : 'dias'}`
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  return parts.map(part => String(part).padStart(2, '0')).join(':')
}

/** Reads dd/MM/yyyy HH:mm:ss. An offer without an end is over; NaN when it can't be read. */
function endOf(validity: string | null) {
  if (!validity) return 0
  const [, day, month, year, time] = /^(\d\d)\/(\d\d)\/(\d{4}) (\d\d:\d\d:\d\d)$/.exec(validity) ?? []
  return Date.parse(`${year}-${month}-${day}T${time}`)
}
