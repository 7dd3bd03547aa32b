/*
 * Lets a signed-in customer replace the e-mail address of their account. `Fields` holds the typed
 * texts and gives `ChangeForm` one submit function, which saves the address only if no account has
 * it yet. A refused address goes into state, so that the validator of its field can explain the
 * refusal.
 */
import { useState } from 'react'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Panel } from '#/core/components/Panel'
import { validateEmail } from '#/core/functions/validators'
import type { UserModel } from '#/core/models/UserModel'
import { ChangeForm } from '#/user/components/myData/ChangeForm'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { changeEmailIfFree } from '#/user/controllers/myData/accountChanges'

export const ChangeEmailPage = () => (
  <RequireSignIn title="Alterar E-mail" subject="os dados da conta">
    {user => (
      <main className="cards">
        <Panel>
          <Fields user={user} />
        </Panel>
      </main>
    )}
  </RequireSignIn>
)

function Fields({ user }: { user: UserModel }) {
  // Keeps the address from the first render, so that the disabled field and the comparison in the
  // validator stay the same if `user.email` changes while the form is open.
  const [currentEmail] = useState(user.email)
  const [email, setEmail] = useState('')
  const [repeatedEmail, setRepeatedEmail] = useState('')
  const [takenEmail, setTakenEmail] = useState('')

  async function changeEmailAddress() {
    const outcome = await changeEmailIfFree({ idClient: user.idClient, email: currentEmail }, email)
    const isTaken = !outcome // an account already has this address, so nothing was sent
    if (isTaken) {
      // Trimmed, because the validator compares it with trimmed text. The repeated address is
      // emptied, so it has to be typed again for the next attempt.
      setTakenEmail(email.trim())
      setRepeatedEmail('')
      return 'errorInField'
    }
    // an e-mail address that was refused before may be free now, for example the customer's own old one
    setTakenEmail('')
    return outcome
  }

  // Returns undefined for a well-formed address, so that both validators can add their own check
  // after `??`.
  function getEmailError(text: string) {
    if (!text.trim()) return 'Preencha esse campo'
    if (!validateEmail(text.trim())) return 'Informe um email válido.'
  }
  const common = { inputMode: 'email', autoComplete: 'email' } as const

  return (
    <ChangeForm submitLabel="Alterar e-mail" onSubmit={changeEmailAddress}>
      <DefaultTextFormFild label="E-mail atual" name="current-email" disabled value={currentEmail} onChange={() => undefined} />
      <DefaultTextFormFild
        {...common}
        label="Novo e-mail"
        name="email"
        autoFocus
        enterKeyHint="next"
        value={email}
        onChange={setEmail}
        validator={text => {
          // The refusal counts only for the exact address that was refused, so the error goes as
          // soon as the text is edited. The customer's current address is refused in the same way,
          // but gets its own message.
          const isTaken = text.trim() === takenEmail
          if (isTaken && takenEmail === currentEmail) return 'O novo email não pode ser igual o antigo'
          return getEmailError(text) ?? (isTaken ? 'Já existe este e-mail cadastrado.' : null)
        }}
      />
      <DefaultTextFormFild
        {...common}
        label="Confirmar e-mail"
        name="repeated-email"
        enterKeyHint="done"
        value={repeatedEmail}
        onChange={setRepeatedEmail}
        validator={text => getEmailError(text) ?? (text.trim() === email.trim() ? null : 'Os emails estão diferentes')}
      />
    </ChangeForm>
  )
}
