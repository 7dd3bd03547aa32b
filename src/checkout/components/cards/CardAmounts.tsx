import type { TwoCardsController } from '#/checkout/controllers/cards/TwoCardsController'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { formatMoney } from '#/core/utils/money'
import styles from './CardAmounts.module.css'

type Props = { controller: TwoCardsController }

const valueLabel = 'Valor a ser descontado nesse cartão *'

/** What the first card pays, and in how many instalments. */
export function FirstCardAmount({ controller }: Props) {
  const { firstCardValue, setFirstCardValue, installmentsFirstCard, selectedInstallmentFirstCard, showsMissingFields } =
    controller
  return (
    <>
      <div className={styles.value}>
        <DefaultTextFormFild
          label={valueLabel}
          // empty at first: a finger can't put the caret before the cents
          value={firstCardValue ? formatMoney(firstCardValue) : ''}
          hint={formatMoney(0)}
          // digits come in from the right: "R$ 5,00" and a 0 make "R$ 50,00"
          onChange={text => setFirstCardValue(Number(text.replace(/\D/g, '').slice(-11)) / 100)}
          validator={() => controller.valueError}
          inputMode="numeric"
          autoComplete="off"
          enterKeyHint="next"
        />
      </div>
      <PlanField
        controller={controller}
        place="primeiro"
        plans={installmentsFirstCard}
        chosen={selectedInstallmentFirstCard}
        onChoose={controller.setInstallmentsFirstCard}
        error={showsMissingFields && !selectedInstallmentFirstCard ? 'Selecione uma parcela' : null}
      />
    </>
  )
}

/** What is left for the second card. */
export function SecondCardAmount({ controller }: Props) {
  const { secondCardValue, installmentsTwoCard, selectedInstallmentFirstCard, selectedInstallmentTwoCard, showsMissingFields } =
    controller
  const missing = selectedInstallmentFirstCard ? 'Selecione uma parcela' : 'Selecione a parcela do primeiro cartão'
  return (
    <>
      <PlanField
        controller={controller}
        place="segundo"
        plans={installmentsTwoCard}
        chosen={selectedInstallmentTwoCard}
        onChoose={controller.setInstallmentsTwoCard}
        error={showsMissingFields && !selectedInstallmentTwoCard ? missing : null}
      />
      <DefaultTextFormFild label={valueLabel} value={formatMoney(secondCardValue)} onChange={() => undefined} disabled />
    </>
  )
}

interface PlansProps extends Props {
  place: 'primeiro' | 'segundo'
  plans: InstallmentsModel[]
  chosen: InstallmentsModel | undefined
  onChoose: (plan: InstallmentsModel) => unknown
  error: string | null
}

const PlanField = ({ controller, place, plans, chosen, onChoose, error }: PlansProps) =>
  controller.failedCard === place ? (
    <div role="alert">
      <p className={styles.failure}>Não foi possível carregar as parcelas</p>
      <ButtonOutilneWidget onClick={controller.retry}>Tentar novamente</ButtonOutilneWidget>
    </div>
  ) : (
    <DropdownButtonFormField
      label="Quantidade de Parcelas *"
      hint={controller.isLoading ? 'Aguarde ...' : 'Selecione a parcela'}
      items={plans.map(plan => ({ value: plan, label: plan === chosen ? formatChosenPlan(plan) : formatPlan(plan) }))}
      value={chosen}
      onChange={onChoose}
      disabled={!plans.length}
      error={error}
    />
  )

/** What is shown of it in the closed field, which is narrow; the total stands beside it. */
const formatChosenPlan = ({ quantidadeParcelas, valorParcela, porcentagemJurosParcela: rate }: InstallmentsModel) =>
  `${quantidadeParcelas}x ${formatMoney(valorParcela)}${rate > 0 ? ` ${installmentInterest(rate)}` : ''}`

function formatPlan({
  quantidadeParcelas,
  valorParcela,
  valorTotal,
  valorDescontoParcela,
  porcentagemJurosParcela,
}: InstallmentsModel) {
  const terms =
    valorDescontoParcela > 0 ? `desconto de ${formatMoney(valorDescontoParcela)}` : installmentInterest(porcentagemJurosParcela)
  return `${quantidadeParcelas}x ${formatMoney(valorParcela)} ${terms} - Total ${formatMoney(valorTotal)}`
}

function installmentInterest(rate: number) {
  if (rate <= 0) return 'sem juros'
  return `com juros de ${Number.isInteger(rate) ? rate.toFixed(1) : rate}% a.m.`
}
