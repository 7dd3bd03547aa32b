import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { money } from '#/core/utils/money'
import styles from './payment.module.css'

/** What a card that pays at once costs, where that is less. */
export const SinglePayment = ({ plan }: { plan: InstallmentsModel }) => (
  <span className={styles.discount}>
    ou <b>1x</b> de {money(plan.valorTotal)}
    {plan.valorDescontoParcela !== 0 && (
      <>
        {' '}
        <span className={styles.unbroken}>
          já com desconto de <b>{money(plan.valorDescontoParcela)}</b>
        </span>
      </>
    )}
  </span>
)
