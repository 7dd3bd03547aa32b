import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { push } from '#/routes/stack'
import styles from './strips.module.css'

/** Says that the product may be delivered by express. A tap opens the rules. */
export const ExpressDelivery = () => (
  <button type="button" className={`${styles.strip} ${styles.express}`} onClick={() => void push('ZunoDeliveryPage')}>
    <span>
      Produto elegível* para entrega <ZunoMark height={14} />
    </span>
    <span>{'Confira regras >'}</span>
  </button>
)
