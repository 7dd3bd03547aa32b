/*
 * Lets a signed-in customer choose a new password after typing the current one. `Fields` collects
 * the texts and passes them to a function that it creates once for this customer. After a
 * successful change `ChangeForm` calls back, and the customer is signed out if the same account is
 * still open.
 */
import { useState } from 'react'
import { scope } from '#/appConfig/scope'
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { Panel } from '#/core/components/Panel'
import type { UserModel } from '#/core/models/UserModel'
import { usePageId } from '#/routes/PageStack'
import { LoginSafeEnvironment } from '#/user/components/LoginSafeEnvironment'
import { HiddenUserName } from '#/user/components/login/HiddenUserName'
import { NewPasswordFields } from '#/user/components/login/NewPasswordFields'
import { ChangeForm } from '#/user/components/myData/ChangeForm'
import { RequireSignIn } from '#/user/components/RequireSignIn'
import { createOwnPasswordChanger } from '#/user/controllers/myData/accountChanges'
import { signOutAndOpenAccount } from '#/user/controllers/signOutAndOpenAccount'

export const ChangePasswordPage = () => (
  <RequireSignIn title="Alterar Senha" subject="os dados da conta">
    {user => (
      <main className="cards">
        <Panel>
          <Fields user={user} />
        </Panel>
        <Panel>
          <p>
            Sua senha deve ter entre 6 a 20 caracteres. Não coloque seu nome, sobrenome, e-mail nem caracteres idênticos e
            consecutivos.
          </p>
        </Panel>
        <LoginSafeEnvironment />
      </main>
    )}
  </RequireSignIn>
)

function Fields({ user }: { user: UserModel }) {
  const page = usePageId()
  const [currentPassword, setCurrentPassword] = useState('')
  // `NewPasswordFields` may report just one of the two texts, so a change is merged into the
  // newest state and the other text is kept.
  const [typed, setTyped] = useState({ password: '', repeatedPassword: '' })
  // The inner function runs only for the first render, so repeated attempts use the same changer
  // instead of a new one after each typed letter.
  const [changePassword] = useState(() => createOwnPasswordChanger(user))

  // Reads the customer from `scope` at the time of the call, because the `user` of this closure
  // stays the one who opened the form. If nobody or somebody else is signed in by then, nothing
  // happens, and the other customer keeps their session.
  function signOutIfStillSignedIn() {
    const { user: currentUser } = scope.userController
    const isStillSignedIn = currentUser?.idClient === user.idClient
    if (isStillSignedIn) void signOutAndOpenAccount(page) // the customer has to sign in again with the new password
  }

  return (
    <ChangeForm
      submitLabel="Alterar senha"
      onSubmit={() => changePassword(currentPassword, typed.password)}
      onDone={signOutIfStillSignedIn}
    >
      <HiddenUserName name={user.email} />
      <DefaultTextFormFild
        label="Senha atual"
        name="current-password"
        autoComplete="current-password"
        isPassword
        autoFocus
        enterKeyHint="next"
        value={currentPassword}
        onChange={setCurrentPassword}
        validator={text => (text.trim() ? null : 'Preencha esse campo')}
      />
      <NewPasswordFields label="Nova senha" {...typed} onChange={change => setTyped(typed => ({ ...typed, ...change }))} />
    </ChangeForm>
  )
}
