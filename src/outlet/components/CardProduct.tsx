/*
 * Draws one offer as a card that opens the product through `openOffer`. The card's colour and the
 * countdown both depend on `end`, but they are worked out separately: the colour while drawing,
 * the countdown inside `TimerOutletWidget`. `onEnd` joins the two by having the card drawn again.
 */
import { ArrowDown, Timer, TimerOff } from 'lucide-react'
import { useReducer } from 'react'
import { ProductImage } from '#/core/components/ProductImage'
import { TimerOutletWidget } from '#/core/components/TimerOutletWidget'
import { shopNow } from '#/core/functions/shopNow'
import { formatMoney } from '#/core/utils/money'
import { openOffer } from '#/outlet/controllers/openOffer'
import type { ProductOutletModel } from '#/outlet/models/ProductOutletModel'
import { Card, CardTitle } from '#/products/components/card/Card'
import styles from './CardProduct.module.css'

/** Shows an offer of the outlet, with a countdown to its end. An offer that has ended stays in the list, but turns grey. */
export function CardProduct({ offer, isFirst }: { offer: ProductOutletModel; isFirst: boolean }) {
  // Only the change of the counter matters, not its value. No prop changes when the time runs out,
  // so without this the countdown would give way to "Oferta encerrada" while the card kept its
  // normal colour.
  const [, redraw] = useReducer((count: number) => count + 1, 0)
  // An `end` of 0, which stands for an unreadable date, makes the card grey from the start.
  // `discount` is already cut to a whole number, so 12.9 shows "12%" and 0.5 shows no mark. An
  // `available` of 1 gives "Resta 1 unid.", 3 gives "Restam 3 unid.", and 0 hides the label.
  const { name, image, end, listPrice, cashPrice, discount, available } = offer
  return (
    <Card className={end > shopNow() ? '' : styles.ended}>
      <div className={styles.picture}>
        <div className={styles.marks}>
          {discount > 0 && (
            <span className={styles.discount}>
              <ArrowDown size={12} strokeWidth={3} aria-hidden />
              {discount}%
            </span>
          )}
          {available > 0 && (
            <span className={styles.available}>
              {available === 1 ? 'Resta' : 'Restam'} {available} unid.
            </span>
          )}
        </div>
        <ProductImage src={image} alt="" ratio={1.3} isFirst={isFirst} />
      </div>
      <div className={styles.text}>
        <CardTitle className={styles.name} onOpen={() => openOffer(offer)}>
          {name}
        </CardTitle>
        <p className={styles.old}>
          DE <s>{formatMoney(listPrice)}</s>
        </p>
        <p className={styles.price}>{formatMoney(cashPrice)}</p>
        <p className={styles.payment}>
          à vista no <b>Pix</b> ou <b>Boleto</b>
        </p>
      </div>
      <TimerOutletWidget
        end={end}
        onEnd={redraw}
        contentAfterEnd={
          <p className={styles.over}>
            <TimerOff size={18} aria-hidden /> Oferta encerrada
          </p>
        }
      >
        {left => (
          <p className={styles.timer}>
            <Timer size={22} aria-hidden />
            <span>
              Termina em: <b>{left}</b>
            </span>
          </p>
        )}
      </TimerOutletWidget>
    </Card>
  )
}
