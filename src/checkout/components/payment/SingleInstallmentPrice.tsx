import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'
import styles from './payment.module.css'

/** Shows the price for a payment by card in one instalment. Use it only if the price in several instalments differs. */
export const SingleInstallmentPrice = ({ plan }: { plan: InstallmentsModel }) => (
  <span className={styles.discount}>
    ou <b>1x</b> de {formatMoney(plan.valorTotal)}
    {plan.valorDescontoParcela !== 0 && (
      <>
        {' '}
        <span className={styles.unbroken}>
          já com desconto de <b>{formatMoney(plan.valorDescontoParcela)}</b>
        </span>
      </>
    )}
  </span>
)
