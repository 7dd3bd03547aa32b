/*
 * Serves two steps of the controller with one form, which differ in their texts and in where the
 * focus goes. The typed passwords stay in local state until the form is submitted, and only the
 * first of them is sent. The hidden user name is the typed login or, if that is empty, the
 * account's e-mail address.
 */
import { useState } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { weakPasswordNotice } from '#/user/components/myData/WeakPassword'
import { HiddenUserName } from './HiddenUserName'
import { NewPasswordFields } from './NewPasswordFields'
import { Step, type StepProps } from './Step'

const texts = {
  changePassword: {
    title: 'Escolha uma nova senha',
    text: 'Evite seu nome, repetições e sequências.',
  },
  weakPassword: weakPasswordNotice,
}

/** Asks for a new password after a sign-in with a key from an e-mail, or if the service finds the current password weak. */
export function ChangePasswordStep({ controller }: StepProps) {
  // Changes are merged into the latest state, not into this render's `typed`. Two calls before the
  // next render, one for each field, therefore both survive.
  const [typed, setTyped] = useState({ password: '', repeatedPassword: '' })
  // With a weak password, no field takes the focus, so Step focuses the title and a screen reader
  // starts at the notice.
  const isWeak = controller.step === 'weakPassword'
  return (
    <Step
      {...texts[isWeak ? 'weakPassword' : 'changePassword']}
      onSubmit={() => controller.changePasswordAndClose(typed.password)}
    >
      <HiddenUserName name={controller.login || controller.account!.email} />
      <NewPasswordFields
        label="Nova senha"
        {...typed}
        autoFocus={!isWeak}
        onChange={change => setTyped(typed => ({ ...typed, ...change }))}
      />
      <ButtonBackgroundColorWidget type="submit">Alterar senha</ButtonBackgroundColorWidget>
      <ButtonOutilneWidget onClick={controller.close}>Agora não</ButtonOutilneWidget>
    </Step>
  )
}
