/*
 * Splits the payment of an order between two cards on one page. A single `TwoCardsController`,
 * created from the first card, serves both halves, and each half shows either a saved card or the
 * fields for a new one, together with its amount. Both halves lie in the same `<form>`, so one
 * check covers them before `continueTwoCard` runs. The bottom bar gets the instalment plans chosen
 * for the two cards.
 */
import { useRef } from 'react'
import { useCheckout, useUser } from '#/appConfig/useScope'
import { BottomCard } from '#/checkout/components/cards/BottomCard'
import { FirstCardAmount, SecondCardAmount } from '#/checkout/components/cards/CardAmounts'
import { ChangePaymentButton } from '#/checkout/components/cards/ChangePaymentButton'
import { SaveCardRow } from '#/checkout/components/cards/SaveCardRow'
import { SavedCardFields } from '#/checkout/components/cards/SavedCardFields'
import { SavedCards } from '#/checkout/components/cards/SavedCards'
import { SwitchRow } from '#/checkout/components/cards/SwitchRow'
import { TwoCardsController } from '#/checkout/controllers/cards/TwoCardsController'
import { useController } from '#/core/ChangeNotifier'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { TopBar } from '#/core/components/TopBar'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { usePageTitle } from '#/routes/PageStack'
import { goBack, popUntil } from '#/routes/stack'
import { CardFields } from '#/user/components/cards/CardFields'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './cards.module.css'

type Props = {
  card: CreditCartModel
  firstCardIsSaved: boolean
}

/**
 * `TwoCards` draws its own `TopBar`, because the title depends on which cards are in use. The
 * title given here is a fixed one.
 */
export const NewTwoCardPage = (props: Props) => (
  <RequireSignIn title="Cartão de crédito selecionado" hasOwnBar subject="seus cartões">
    {() => <TwoCards {...props} />}
  </RequireSignIn>
)

/**
 * Goes back as far as the payment page, however many pages lie between, so a customer who wants
 * another first card doesn't land on the form for a new card. The switch for two cards uses
 * `goBack` instead, which leads to the page before this one.
 */
const goBackToPayment = () => popUntil('Paymentpage')

function TwoCards({ card, firstCardIsSaved }: Props) {
  const controller = useController(() => new TwoCardsController(card, firstCardIsSaved))
  const { savedFirstCard, savedTwoCard, firstCardForm, selectedInstallmentFirstCard, selectedInstallmentTwoCard } = controller
  // The veil follows the checkout's shared `loading`, not a flag of this page's controller.
  const { loading } = useCheckout()
  // One saved card in either half is enough for "selecionado", so the title can change while the
  // page is open. With two new cards, it is "Novo cartão de crédito".
  const title = savedFirstCard || savedTwoCard ? 'Cartão de crédito selecionado' : 'Novo cartão de crédito'
  usePageTitle(title)
  const form = useRef<HTMLFormElement>(null)

  function continueIfValid() {
    // Must come before the check below, which returns early: otherwise, an invalid field would
    // keep the missing ones from being marked.
    controller.showMissingFields() // also marks a missing instalment plan, for which `checkValidity()` doesn't look
    // A single invalid field in either half stops the payment here. Only fields that are on the
    // page count, so a form that is swapped for a saved card has no say.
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
            // Enter arrives here through the hidden submit button. The browser's own submission
            // would reload the page and lose both cards.
            event.preventDefault()
            void continueIfValid()
          }}
        >
          {savedFirstCard ? (
            <>
              <h2 className={styles.heading}>Forma de pagamento selecionada</h2>
              <SavedCardFields controller={controller} card={savedFirstCard} position="primeiro" onChange={goBackToPayment}>
                <FirstCardAmount controller={controller} />
              </SavedCardFields>
            </>
          ) : (
            <Panel title="Novo Cartão de Crédito" action={<ChangePaymentButton onClick={goBackToPayment} />}>
              <div className={styles.form}>
                <CardFields card={firstCardForm} />
                <FirstCardAmount controller={controller} />
                <SaveCardRow card={firstCardForm} />
              </div>
            </Panel>
          )}
          <SwitchRow label="Pagamento com 2 cartões" value onChange={goBack} />
          <SecondCard controller={controller} />
          <button type="submit" hidden />
        </form>
      </main>
      <BottomCard onContinue={continueIfValid} plans={[selectedInstallmentFirstCard, selectedInstallmentTwoCard]} />
      {loading && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}

/**
 * Draws either the saved cards or the fields for a new card, not both. The empty fields of a new
 * card are thus out of the surrounding `<form>` and can't block a customer who pays with a saved
 * one.
 */
function SecondCard({ controller }: { controller: TwoCardsController }) {
  useUser() // draws this again when the saved cards are loaded
  // Without saved cards there is nothing to switch to, so the switch is left out. The `!!`
  // matters: React would draw a bare length of 0 as the text "0".
  const { savedCards, seeSaveCards, secondCardForm, setSeeSaveCards } = controller
  return (
    <>
      <h2 className={styles.heading}>Dados do segundo cartão</h2>
      {!!savedCards.length && <SwitchRow label="usar meus cartões salvos" value={seeSaveCards} onChange={setSeeSaveCards} />}
      {seeSaveCards ? (
        <SavedSecondCard controller={controller} />
      ) : (
        <Panel>
          <div className={styles.form}>
            <CardFields card={secondCardForm} />
            <SecondCardAmount controller={controller} />
            <SaveCardRow card={secondCardForm} />
          </div>
        </Panel>
      )}
    </>
  )
}

function SavedSecondCard({ controller }: { controller: TwoCardsController }) {
  const { savedCards, savedTwoCard, setTwoCardSelected, updateTwoCardSelected } = controller
  // Until a second card is chosen, the list takes the place of its fields, and there is no amount
  // to fill in either.
  if (!savedTwoCard) return <SavedCards cards={savedCards} onChoose={setTwoCardSelected} />
  return (
    <SavedCardFields controller={controller} card={savedTwoCard} position="segundo" onChange={updateTwoCardSelected}>
      <SecondCardAmount controller={controller} />
    </SavedCardFields>
  )
}
