/*
 * Guides the customer through three fields that unlock one after the other: the current address,
 * then the new one, then its repetition. The typed text and the checks live in an
 * `EmailFormController`, while the signed-in user supplies the masked address shown at the top.
 * Submitting checks once more that the new address is free, puts it into the confirmed contact of
 * the `controller` given as a parameter, and closes the page.
 */
import { useController } from '#/core/ChangeNotifier'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Form } from '#/core/components/Form'
import { Panel } from '#/core/components/Panel'
import { hiddenEmail } from '#/core/functions/validators'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId } from '#/routes/PageStack'
import { closePage } from '#/routes/stack'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { addToConfirmedContact } from '#/user/controllers/serviceTicket/ConfirmedContact'
import { EmailFormController } from '#/user/controllers/serviceTicket/EmailFormController'
import type { ServiceTicketPages } from './table'

type Props = ServiceTicketPages['EmailFormPage']

/** Asks a customer who needs a support ticket for a new e-mail address. It is saved only after the ticket is created. */
export const EmailFormPage = ({ controller }: Props) => (
  <RequireSignIn title="Alterar E-mail" subject="os dados da conta">
    {user => (
      <main className="cards">
        <Panel>
          <Fields controller={controller} user={user} />
        </Panel>
      </main>
    )}
  </RequireSignIn>
)

function Fields({ controller, user }: Props & { user: UserModel }) {
  // Two controllers meet here: `form` belongs to this page alone, while the `controller` parameter
  // belongs to the self-service steps and receives the result.
  const form = useController(() => new EmailFormController(user))
  // Hooks can't be called in the async handler below, so the id is read during rendering and kept
  // for the time after the wait.
  const page = usePageId()
  const { typed, setFields, isCurrentEmailCorrect, isNewEmailValid } = form
  const common = { inputMode: 'email', autoComplete: 'off' } as const

  async function confirmNewEmailAndClose() {
    // Leaving the field starts the same check but ignores its answer. Only this awaited answer
    // decides whether the page may close; if the address isn't free, nothing is stored.
    const isFree = await form.checkEmailIsFree()
    if (!isFree) return
    addToConfirmedContact(controller, { email: typed.email.trim() })
    closePage(page)
  }

  return (
    <Form submitLabel="Confirmar alteração" onSubmit={confirmNewEmailAndClose}>
      <DefaultTextFormFild label="E-mail atual" disabled value={hiddenEmail(user.email)} onChange={() => undefined} />
      <DefaultTextFormFild
        {...common}
        label="Insira seu E-mail atual"
        name="current-email"
        autoFocus
        enterKeyHint="next"
        value={typed.current}
        onChange={current => setFields({ current })}
        validator={form.validateCurrentEmail}
      />
      <DefaultTextFormFild
        {...common}
        label="Inserir novo e-mail"
        name="email"
        enterKeyHint="next"
        disabled={!isCurrentEmailCorrect}
        hint={isCurrentEmailCorrect ? undefined : 'Confirme antes o e-mail atual'}
        value={typed.email}
        onChange={email => setFields({ email })}
        onBlur={() => void form.checkEmailIsFree()}
        validator={form.validateNewEmail}
      />
      <DefaultTextFormFild
        {...common}
        label="Confirmar novo e-mail"
        name="repeated-email"
        enterKeyHint="done"
        disabled={!isNewEmailValid}
        hint={isNewEmailValid ? undefined : 'Informe antes o novo e-mail'}
        value={typed.repeated}
        onChange={repeated => setFields({ repeated })}
        validator={form.validateRepeatedEmail}
      />
    </Form>
  )
}
