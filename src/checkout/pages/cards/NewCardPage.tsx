/*
 * Shows one of two card forms, both behind a sign-in check and each with its own `CardController`.
 * For "Meus Cartões", the shared `Form` hands the card to `saveNewCard`. In the checkout, the
 * bottom bar and the Enter key both run `continueIfValid`, which checks the fields before
 * `continueFirstCard` takes over. A switch there leads to the page for two cards instead.
 */
import { useRef } from 'react'
import { BottomCard } from '#/checkout/components/cards/BottomCard'
import { ChangePaymentButton } from '#/checkout/components/cards/ChangePaymentButton'
import { SaveCardRow } from '#/checkout/components/cards/SaveCardRow'
import { SwitchRow } from '#/checkout/components/cards/SwitchRow'
import { CardController } from '#/checkout/controllers/cards/CardController'
import { canPayWithTwoCards } from '#/checkout/controllers/payment/openTwoCards'
import { useController, useNotifier } from '#/core/ChangeNotifier'
import { Form } from '#/core/components/Form'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import { usePageId, usePageTitle } from '#/routes/PageStack'
import { goBack } from '#/routes/stack'
import { CardFields } from '#/user/components/cards/CardFields'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './cards.module.css'

/** The form for a new card. The customer pays with it, or only saves it if they come from "Meus Cartões". */
export function NewCardPage({ fromMyCards }: { fromMyCards?: boolean }) {
  const title = fromMyCards ? 'Meus Cartões' : 'Novo cartão de crédito'
  usePageTitle(title)
  return (
    <RequireSignIn title={title} subject="seus cartões">
      {() => (fromMyCards ? <SaveCardForm /> : <PaymentCardForm />)}
    </RequireSignIn>
  )
}

function SaveCardForm() {
  const page = usePageId()
  const { cardForm, saveNewCard } = useController(() => new CardController(page))
  // The card is a notifier of its own, apart from the controller. Reading `isValid` through it
  // keeps the submit button in step with what the customer types.
  const { isValid } = useNotifier(cardForm)
  return (
    <main className="cards">
      <Panel title="Adicionar cartão">
        <Form submitLabel="Adicionar cartão" veilText="Aguarde ..." isDisabled={!isValid} onSubmit={saveNewCard}>
          <CardFields card={cardForm} autoFocus />
        </Form>
      </Panel>
    </main>
  )
}

function PaymentCardForm() {
  const page = usePageId()
  const controller = useController(() => new CardController(page))
  const { cardForm, loadingNewCard, continueFirstCard, goToTwoCardScreen } = controller
  // `BottomCard` stands outside the `<form>`, so its button can't submit it by itself. The ref
  // lets `continueIfValid` reach the fields from there.
  const form = useRef<HTMLFormElement>(null)

  function continueIfValid() {
    // With Enter, the browser has already checked the fields before `submit` fires, but the bar's
    // button comes here unchecked. A form that isn't mounted also stops here, since `!undefined`
    // is true.
    if (!form.current?.checkValidity()) return
    closeKeyboard()
    return continueFirstCard() // opens the page with the instalment plans
  }

  return (
    <>
      <main className="cards">
        <Panel title="Novo Cartão de Crédito" action={<ChangePaymentButton onClick={goBack} />}>
          <form
            ref={form}
            className={styles.form}
            onSubmit={event => {
              // Without this, the browser would send the form itself and reload the page, losing
              // what was typed. The hidden submit button below is what makes Enter work in a form
              // with several fields.
              event.preventDefault()
              void continueIfValid()
            }}
          >
            <CardFields card={cardForm} autoFocus />
            <SaveCardRow card={cardForm} />
            <button type="submit" hidden />
          </form>
        </Panel>
        {canPayWithTwoCards() && (
          <SwitchRow
            label="Pagamento com 2 cartões"
            value={false}
            onChange={() => {
              goToTwoCardScreen()
              return false // the switch moves back, because two cards have a page of their own
            }}
          />
        )}
      </main>
      <BottomCard onContinue={continueIfValid} />
      {loadingNewCard && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}
