import type { TwoCardsController } from '#/checkout/controllers/cards/TwoCardsController'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { installmentInterest } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'
import styles from './CardAmounts.module.css'

type Props = { controller: TwoCardsController }

const valueLabel = 'Valor a ser descontado nesse cartão *'

export function FirstCardAmount({ controller }: Props) {
  const {
    firstCardValue,
    setFirstCardValueAndLoadPlans,
    installmentsFirstCard,
    selectedInstallmentFirstCard,
    showsMissingFields,
  } = controller
  return (
    <>
      <div className={styles.value}>
        <DefaultTextFormFild
          label={valueLabel}
          // Leave the field empty at 0, so that the first digit counts as cents wherever the customer has tapped: a 5 means
          // R$ 0,05. With "R$ 0,00" in the field, a 5 typed before the comma would mean R$ 5,00.
          value={firstCardValue ? formatMoney(firstCardValue) : ''}
          hint={formatMoney(0)}
          onChange={text => setFirstCardValueAndLoadPlans(parseTypedAmount(text))}
          validator={() => controller.firstCardValueError}
          inputMode="numeric"
          autoComplete="off"
          enterKeyHint="next"
        />
      </div>
      <PlanField
        controller={controller}
        position="primeiro"
        plans={installmentsFirstCard}
        chosenPlan={selectedInstallmentFirstCard}
        onChoose={controller.setInstallmentsFirstCard}
        error={showsMissingFields && !selectedInstallmentFirstCard ? 'Selecione uma parcela' : null}
      />
    </>
  )
}

const maxDigits = 11

function parseTypedAmount(text: string) {
  // Each new digit moves the others to the left: a 0 typed after "R$ 5,00" gives "R$ 5,000", which means 5000 cents.
  const cents = text.replace(/\D/g, '').slice(-maxDigits) // if there are too many digits, the first ones drop out
  return Number(cents) / 100
}

/** The second card pays what the first card doesn't, so the customer can't change this amount. */
export function SecondCardAmount({ controller }: Props) {
  const { secondCardValue, installmentsTwoCard, selectedInstallmentFirstCard, selectedInstallmentTwoCard, showsMissingFields } =
    controller
  const missingPlanText = selectedInstallmentFirstCard ? 'Selecione uma parcela' : 'Selecione a parcela do primeiro cartão'
  return (
    <>
      <PlanField
        controller={controller}
        position="segundo"
        plans={installmentsTwoCard}
        chosenPlan={selectedInstallmentTwoCard}
        onChoose={controller.setInstallmentsTwoCard}
        error={showsMissingFields && !selectedInstallmentTwoCard ? missingPlanText : null}
      />
      <DefaultTextFormFild label={valueLabel} value={formatMoney(secondCardValue)} onChange={() => undefined} disabled />
    </>
  )
}

interface PlanFieldProps extends Props {
  position: 'primeiro' | 'segundo'
  plans: InstallmentsModel[]
  chosenPlan: InstallmentsModel | undefined
  onChoose: (plan: InstallmentsModel) => unknown
  error: string | null
}

const PlanField = ({ controller, position, plans, chosenPlan, onChoose, error }: PlanFieldProps) =>
  controller.failedCard === position ? (
    <div role="alert">
      <p className={styles.failure}>Não foi possível carregar as parcelas</p>
      <ButtonOutilneWidget onClick={controller.reloadMissingPlans}>Tentar novamente</ButtonOutilneWidget>
    </div>
  ) : (
    <DropdownButtonFormField
      label="Quantidade de Parcelas *"
      hint={controller.isLoading ? 'Aguarde ...' : 'Selecione a parcela'}
      items={plans.map(plan => ({
        value: plan,
        label: plan === chosenPlan ? formatChosenPlan(plan) : formatPlanWithTotal(plan),
      }))}
      value={chosenPlan}
      onChange={onChoose}
      disabled={!plans.length}
      error={error}
    />
  )

/** Returns the label of the chosen plan: "3x R$ 100,00". The closed select field has no room for the total. */
function formatChosenPlan(plan: InstallmentsModel) {
  const hasInterest = plan.porcentagemJurosParcela > 0
  return hasInterest ? `${formatInstalments(plan)} ${formatInterest(plan)}` : formatInstalments(plan)
}

/** Returns "3x R$ 100,00 sem juros - Total R$ 300,00". */
function formatPlanWithTotal(plan: InstallmentsModel) {
  const discount = plan.valorDescontoParcela
  const discountOrInterest = discount > 0 ? `desconto de ${formatMoney(discount)}` : formatInterest(plan)
  return `${formatInstalments(plan)} ${discountOrInterest} - Total ${formatMoney(plan.valorTotal)}`
}

const formatInstalments = (plan: InstallmentsModel) => `${plan.quantidadeParcelas}x ${formatMoney(plan.valorParcela)}`

const formatInterest = (plan: InstallmentsModel) => installmentInterest(plan.porcentagemJurosParcela)
