import { AlarmClock } from 'lucide-react'
import styles from './strips.module.css'
import { TimeUntilMidnight } from './TimeUntilMidnight'

/** Counts down to midnight, when the promotion ends. */
export const ProductDiscountPromotion = () => (
  <div className={`${styles.strip} ${styles.timer} ${styles.promotion}`}>
    <AlarmClock size={22} aria-hidden />
    <span>Termina em: </span>
    <TimeUntilMidnight />
  </div>
)
