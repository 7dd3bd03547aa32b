/*
 * Lets the customer choose the number of instalments for a card that they have already selected.
 * The plans come from the checkout, but the chosen plan is kept by the controller, which also sets
 * the payment when the customer continues. The bottom bar shows the same chosen plan as the list.
 */
import { useCheckout } from '#/appConfig/useScope'
import { SwitchRow } from '#/checkout/components/cards/SwitchRow'
import { BottomSelectInstallment } from '#/checkout/components/payment/BottomSelectInstallment'
import { CardSelectInstallment } from '#/checkout/components/payment/CardSelectInstallment'
import { ChosenCard } from '#/checkout/components/payment/ChosenCard'
import { OrderSelectInstallmentsController } from '#/checkout/controllers/payment/OrderSelectInstallmentsController'
import { canPayWithTwoCards, openTwoCards } from '#/checkout/controllers/payment/openTwoCards'
import { useController } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './payment.module.css'

export const SelectInstallmentsPage = ({ card }: { card: CreditCartModel }) => (
  <RequireSignIn title="Cartão de crédito selecionado" subject="suas formas de pagamento">
    {() => <Installments card={card} />}
  </RequireSignIn>
)

function Installments({ card }: { card: CreditCartModel }) {
  // The list marks a plan by comparing objects, not numbers. `selectedInstallment` must therefore
  // be one of the objects in `installments`: an equal copy would leave every row unmarked. The
  // number of instalments is used as the key and as the argument of `selectPlan`, so it has to be
  // unique within the list.
  const { selectedInstallment, selectPlan, setPayment } = useController(() => new OrderSelectInstallmentsController(card))
  const { installments, loading } = useCheckout()
  return (
    <>
      <main className="cards">
        <ChosenCard card={card} />
        {canPayWithTwoCards() && (
          <SwitchRow
            label="Pagamento com 2 cartões"
            value={false}
            onChange={() => {
              openTwoCards(card)
              return false // the switch moves back, because two cards have a page of their own
            }}
          />
        )}
        <h2 className={styles.heading}>Em quantas vezes?</h2>
        {installments.map(plan => (
          <CardSelectInstallment
            key={plan.quantidadeParcelas}
            plan={plan}
            isChosen={plan === selectedInstallment}
            onChoose={() => selectPlan(plan.quantidadeParcelas)}
          />
        ))}
      </main>
      <BottomSelectInstallment plan={selectedInstallment} onContinue={setPayment} />
      {loading && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}
