/*
 * Takes a signed-in customer's password and reason and sends the request to cancel the account.
 * Fields keeps both texts in its state, and its submit handler waits for the result. An error
 * leaves the customer on the form, while success leads to the confirmation page or, if they have
 * moved on, to a notice.
 */
import { UserRoundX } from 'lucide-react'
import { useState } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId } from '#/routes/PageStack'
import { closePage, replace, stack } from '#/routes/stack'
import { HiddenUserName } from '#/user/components/login/HiddenUserName'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { passwordLock } from '#/user/controllers/login/passwordLock'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { requestAccountCancellation } from '#/user/controllers/privacy/requestAccountCancellation'
import styles from './AccountDelete.module.css'

/** The second step of cancelling an account. The password proves that the request comes from the customer. */
export const AccountDeletePassPage = () => (
  <RequireSignIn title="Cancelar Sua Conta" subject="sua privacidade">
    {user => (
      <main className="cards">
        <Panel>
          <UserRoundX size={64} aria-hidden className={styles.picture} />
          <h2>Confirme sua senha</h2>
          <p>
            Confirme sua solicitação de cancelamento inserindo a senha associada à sua conta e preencha o motivo pelo qual quer
            cancelar sua conta.
          </p>
          <Fields user={user} />
        </Panel>
      </main>
    )}
  </RequireSignIn>
)

function Fields({ user }: { user: UserModel }) {
  // Read during render, since hooks can't be called in the submit handler, which needs the id to
  // recognise this page after its wait.
  const page = usePageId()
  // The validators trim only to test for blank text. The state keeps what was typed, so ' abc '
  // passes and is sent with both spaces.
  const [password, setPassword] = useState('')
  const [reason, setReason] = useState('')

  // Each result other than the two tested here counts as sent, so a new kind of failure needs its
  // own branch before the stack is looked at.
  async function sendCancellation() {
    // Has to come before the `await`, while the customer who submitted the form is still the one
    // signed in.
    const notice = prepareCustomerNotice() // shows nothing if another customer signs in before the answer
    const result = await requestAccountCancellation(user, password, reason)
    if (result === 'unclear') return notice.showError('Ainda não sabemos se a sua solicitação chegou. Tente novamente')
    if (result === 'passwordNotConfirmed') {
      // `waitText` is empty unless the customer has to wait after too many wrong passwords
      return notice.showError(passwordLock.waitText || 'Falha ao cancelar conta, tente novamente')
    }
    // Looked up only after the answer, because the customer can navigate during the wait. If this
    // page has id 4 and a page with id 5 now lies on top, the result is false; an empty stack
    // gives false too.
    const isPageOnTop = stack.top?.id === page
    if (isPageOnTop) {
      void replace('AccountDeleteConfirmPage')
    } else {
      // the customer has opened another page meanwhile: don't replace that, but confirm the request with a notice
      notice.showInfo('A solicitação para cancelar sua conta foi enviada com sucesso')
      // Closed by id because it is no longer the top page. Left in the stack, going back would
      // lead to a filled-in form for a request already sent.
      closePage(page)
    }
  }

  return (
    <Form submitLabel="Cancelar conta" veilText="Aguarde..." onSubmit={sendCancellation}>
      <HiddenUserName name={user.email} />
      <DefaultTextFormFild
        label="Senha *"
        name="current-password"
        autoComplete="current-password"
        isPassword
        enterKeyHint="next"
        value={password}
        onChange={setPassword}
        validator={text => (text.trim() ? null : 'Preencha a senha')}
      />
      <DefaultTextFormFild
        label="Motivo *"
        name="reason"
        autoComplete="off"
        maxLines={5}
        hint="Por favor, preencha o motivo pelo qual quer cancelar sua conta."
        value={reason}
        onChange={setReason}
        validator={text => (text.trim() ? null : 'Preencha o motivo')}
      />
    </Form>
  )
}
