import { useCheckout } from '#/appConfig/useScope'
import { SwitchRow } from '#/checkout/components/cards/SwitchRow'
import { BottomSelectInstallment } from '#/checkout/components/payment/BottomSelectInstallment'
import { CardSelectInstallment } from '#/checkout/components/payment/CardSelectInstallment'
import { ChosenCard } from '#/checkout/components/payment/ChosenCard'
import { OrderSelectInstallmentsController } from '#/checkout/controllers/payment/OrderSelectInstallmentsController'
import { openTwoCards, takesTwoCards } from '#/checkout/controllers/payment/openTwoCards'
import { useController } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { ForCustomer } from '#/user/components/ForCustomer'
import styles from './payment.module.css'

export const SelectInstallmentsPage = () => (
  <ForCustomer title="Cartão de crédito selecionado" subject="suas formas de pagamento">
    {() => <Installments />}
  </ForCustomer>
)

function Installments() {
  const { card, selectedInstallment, select, setPayment } = useController(() => new OrderSelectInstallmentsController())
  const { installments, loading } = useCheckout()
  if (!card) return null
  return (
    <>
      <main className="cards">
        <ChosenCard card={card} />
        {takesTwoCards() && (
          <SwitchRow
            label="Pagamento com 2 cartões"
            value={false}
            onChange={() => {
              openTwoCards(card)
              return false
            }}
          />
        )}
        <h2 className={styles.heading}>Em quantas vezes?</h2>
        {installments.map(plan => (
          <CardSelectInstallment
            key={plan.quantidadeParcelas}
            plan={plan}
            isChosen={plan === selectedInstallment}
            onChoose={() => select(plan.quantidadeParcelas)}
          />
        ))}
      </main>
      <BottomSelectInstallment plan={selectedInstallment} onContinue={setPayment} />
      {loading && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}
