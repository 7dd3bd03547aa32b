import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { push } from '#/routes/stack'
import styles from './strips.module.css'

/** The product may come by express delivery; the star hints at the rules. */
export const ExpressDelivery = () => (
  <button type="button" className={`${styles.strip} ${styles.express}`} onClick={() => void push('ZunoDeliveryPage')}>
    <span>
      Produto elegível* para entrega <ZunoMark height={14} />
    </span>
    <span>{'Confira regras >'}</span>
  </button>
)
