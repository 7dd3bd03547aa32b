import { AlarmClock } from 'lucide-react'
import { WidgetTimer } from '#/core/components/WidgetTimer'
import styles from './strips.module.css'

const twoDigits = (count: number) => String(count).padStart(2, '0')

/** The promoted price runs out at the end of the day. */
export const ProductDiscountPromotion = () => (
  <p className={`${styles.strip} ${styles.timer} ${styles.promotion}`}>
    <AlarmClock size={22} aria-hidden />
    <span>Termina em: </span>
    <WidgetTimer>
      {([hours, minutes, seconds, millisecond]) => (
        <b>
          {[hours, minutes, seconds].map(twoDigits).join(':')}.<small>{millisecond}</small>
        </b>
      )}
    </WidgetTimer>
  </p>
)
