/*
 * Draws one instalment plan as a card to choose from, with the amount per instalment and the
 * total. The parent owns the choice and passes it in as `isChosen`.
 */
import { ChoiceCard } from '#/core/components/ChoiceCard'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { installmentInterest } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'
import styles from './CardSelectInstallment.module.css'

type Props = {
  plan: InstallmentsModel
  isChosen: boolean
  onChoose: () => void
}

/**
 * The last line shows either a discount or the interest, never both: a plan with a discount of 20
 * shows that amount, and one with 0 shows the text for its interest percentage.
 */
export const CardSelectInstallment = ({ plan, isChosen, onChoose }: Props) => (
  <ChoiceCard name="installments" isChosen={isChosen} onChoose={onChoose}>
    <span className={styles.line} data-is-chosen={isChosen}>
      <b>
        {plan.quantidadeParcelas}x {formatMoney(plan.valorParcela)}
      </b>
      <span>Total {formatMoney(plan.valorTotal)}</span>
    </span>
    {plan.valorDescontoParcela > 0 ? (
      <span className={styles.discount}>Desconto de {formatMoney(plan.valorDescontoParcela)}</span>
    ) : (
      <span className={styles.interest}>{installmentInterest(plan.porcentagemJurosParcela)}</span>
    )}
  </ChoiceCard>
)
