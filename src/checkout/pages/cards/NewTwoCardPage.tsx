import { useRef } from 'react'
import { useCheckout, useUser } from '#/appConfig/useScope'
import { BottomCard } from '#/checkout/components/cards/BottomCard'
import { ChangePayment } from '#/checkout/components/cards/ChangePayment'
import { FinishedCard } from '#/checkout/components/cards/FinishedCard'
import { SaveCardRow } from '#/checkout/components/cards/SaveCardRow'
import { SavedCards } from '#/checkout/components/cards/SavedCards'
import { FirstShare, SecondShare } from '#/checkout/components/cards/Shares'
import { SwitchRow } from '#/checkout/components/cards/SwitchRow'
import { TwoCardsController } from '#/checkout/controllers/cards/TwoCardsController'
import { useController } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { usePageTitle } from '#/routes/PageStack'
import { back, popUntil } from '#/routes/stack'
import { CardFields } from '#/user/components/cards/CardFields'
import { ForCustomer } from '#/user/components/ForCustomer'
import styles from './cards.module.css'

type Props = {
  card: CreditCartModel
  firstCardIsSaved: boolean
}

export const NewTwoCardPage = (props: Props) => (
  <ForCustomer title="Cartão de crédito selecionado" hasOwnBar subject="seus cartões">
    {() => <TwoCards {...props} />}
  </ForCustomer>
)

/** To choose another card or another way to pay. */
const toPayment = () => popUntil('Paymentpage')

function TwoCards({ card, firstCardIsSaved }: Props) {
  const controller = useController(() => new TwoCardsController(card, firstCardIsSaved))
  const { savedFirstCard, savedTwoCard, firstCard, selectedInstallmentFirstCard, selectedInstallmentTwoCard } = controller
  const { loading } = useCheckout()
  const title = savedFirstCard || savedTwoCard ? 'Cartão de crédito selecionado' : 'Novo cartão de crédito'
  usePageTitle(title)
  const form = useRef<HTMLFormElement>(null)

  function goOn() {
    controller.send()
    if (!form.current?.checkValidity()) return
    closeKeyboard()
    return controller.continueTwoCard()
  }

  return (
    <>
      <TopBar title={title} />
      <main className="cards">
        <form
          ref={form}
          className={styles.form}
          onSubmit={event => {
            event.preventDefault()
            void goOn()
          }}
        >
          {savedFirstCard ? (
            <>
              <h2 className={styles.heading}>Forma de pagamento selecionada</h2>
              <FinishedCard controller={controller} card={savedFirstCard} place="primeiro" onChange={toPayment}>
                <FirstShare controller={controller} />
              </FinishedCard>
            </>
          ) : (
            <Panel title="Novo Cartão de Crédito" action={<ChangePayment onClick={toPayment} />}>
              <div className={styles.form}>
                <CardFields card={firstCard} />
                <FirstShare controller={controller} />
                <SaveCardRow card={firstCard} />
              </div>
            </Panel>
          )}
          <SwitchRow label="Pagamento com 2 cartões" value onChange={back} />
          <SecondCard controller={controller} />
          <button type="submit" hidden />
        </form>
      </main>
      <BottomCard onContinue={goOn} plans={[selectedInstallmentFirstCard, selectedInstallmentTwoCard]} />
      {loading && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}

function SecondCard({ controller }: { controller: TwoCardsController }) {
  // the saved cards may come late
  useUser()
  const { savedCards, seeSaveCards, savedTwoCard, secondCard, setSeeSaveCards, setTwoCardSelected, updateTwoCardSelected } =
    controller
  return (
    <>
      <h2 className={styles.heading}>Dados do segundo cartão</h2>
      {!!savedCards.length && <SwitchRow label="usar meus cartões salvos" value={seeSaveCards} onChange={setSeeSaveCards} />}
      {!seeSaveCards ? (
        <Panel>
          <div className={styles.form}>
            <CardFields card={secondCard} />
            <SecondShare controller={controller} />
            <SaveCardRow card={secondCard} />
          </div>
        </Panel>
      ) : savedTwoCard ? (
        <FinishedCard controller={controller} card={savedTwoCard} place="segundo" onChange={updateTwoCardSelected}>
          <SecondShare controller={controller} />
        </FinishedCard>
      ) : (
        <SavedCards cards={savedCards} onChoose={setTwoCardSelected} />
      )}
    </>
  )
}
