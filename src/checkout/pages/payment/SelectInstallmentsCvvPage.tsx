/*
 * Asks for the security code of a card that the customer has already chosen, then sets the
 * payment. The code lives in the controller, which is created for this card, and the veil follows
 * the checkout's `loading`. The button at the bottom and the keyboard's enter key both end in the
 * form's submit handler, so there is one way to continue. If two cards are possible, a button
 * leads to the page for them instead.
 */
import { useRef } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { ChosenCard } from '#/checkout/components/payment/ChosenCard'
import { OrderSelectInstallmentsCvvController } from '#/checkout/controllers/payment/OrderSelectInstallmentsCvvController'
import { canPayWithTwoCards, openTwoCards } from '#/checkout/controllers/payment/openTwoCards'
import { useController } from '#/core/ChangeNotifier'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { DefaultBottomContainerPay } from '#/core/components/DefaultBottomContainerPay'
import { DefaultButtonBuy } from '#/core/components/DefaultButtonBuy'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { LoadWidget } from '#/core/components/LoadWidget'
import { Panel } from '#/core/components/Panel'
import { closeKeyboard } from '#/core/functions/closeKeyboard'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { getFieldMask, masks } from '#/core/utils/masks'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import styles from './payment.module.css'

export const SelectInstallmentsCvvPage = ({ card }: { card: CreditCartModel }) => (
  <RequireSignIn title="Cartão de crédito selecionado" subject="suas formas de pagamento">
    {() => <SecurityCode card={card} />}
  </RequireSignIn>
)

function SecurityCode({ card }: { card: CreditCartModel }) {
  const { cvv, setCvv, setPayment } = useController(() => new OrderSelectInstallmentsCvvController(card))
  const { loading } = useCheckout()
  // The button "Continuar" stands outside the form and reaches it through this ref.
  // `requestSubmit` validates the form and fires the submit event, whereas `submit` would skip
  // both, and with them the handler below.
  const form = useRef<HTMLFormElement>(null)
  return (
    <>
      <main className="cards">
        <ChosenCard card={card} />
        {canPayWithTwoCards() && (
          <ButtonOutilneWidget height={46} onClick={() => openTwoCards(card)}>
            adicionar segundo cartão
          </ButtonOutilneWidget>
        )}
        <h2 className={styles.heading}>Complete com o código de segurança</h2>
        <Panel>
          <div className={styles.back} aria-hidden="true">
            <span>XXX</span>
          </div>
          <form
            ref={form}
            onSubmit={event => {
              // Without this, the browser would submit the form itself and reload the page. The
              // keyboard is closed before the payment is set. The field's validator trims the text
              // first, so '12 ' counts as two characters and gives an error, while '739' passes.
              event.preventDefault()
              closeKeyboard()
              void setPayment()
            }}
          >
            <DefaultTextFormFild
              label="Código de Segurança *"
              value={cvv}
              onChange={setCvv}
              mask={getFieldMask(masks.securityCode)}
              validator={text => (text.trim().length < 3 ? 'Digito inválido!' : null)}
              inputMode="numeric"
              autoComplete="cc-csc"
              enterKeyHint="done"
              autoFocus
            />
          </form>
        </Panel>
      </main>
      <DefaultBottomContainerPay>
        <DefaultButtonBuy text="Continuar" onPressed={() => form.current?.requestSubmit()} />
      </DefaultBottomContainerPay>
      {loading && <LoadWidget isVeil message="Aguarde ..." />}
    </>
  )
}
