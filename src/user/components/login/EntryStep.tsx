/*
 * Starts the sign-in and offers three ways on: a typed login, for which the controller looks up
 * accounts, a social provider, or a new account. The typed text stays local until the form is
 * submitted. Errors that the controller reports appear under the login field through StepField.
 */
import { useState } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { isAndroid } from '#/core/settings'
import { validateLoginField } from '#/user/controllers/fieldValidators'
import styles from './EntryStep.module.css'
import { Step, type StepProps } from './Step'
import { StepField } from './StepField'

/**
 * `name` is both the button's text and the argument of `signInWithSocial`, and `as const` keeps it
 * a literal type instead of `string`. Apple has a button of its own below, because it is left out
 * on Android.
 */
const providers = [
  { name: 'Google', mark: <b aria-hidden>G</b> },
  { name: 'Facebook', mark: <b aria-hidden>f</b> },
] as const

export function EntryStep({ controller }: StepProps) {
  // The controller's login is only the initial value. It fills the field again when the step is
  // mounted anew, but later changes to it don't overwrite what the customer types.
  const [login, setLogin] = useState(controller.login)
  return (
    <Step
      title="Entrar ou criar conta"
      text="Seus pedidos, favoritos e endereços em um só lugar."
      onSubmit={() => controller.findAccountsAndOpenStep(login)}
    >
      <StepField
        controller={controller}
        label="E-mail, CPF ou CNPJ"
        name="username"
        autoComplete="username"
        inputMode="email"
        enterKeyHint="next"
        value={login}
        onChange={setLogin}
        validator={validateLoginField}
        isCheckedOnSubmit
      />
      <ButtonBackgroundColorWidget type="submit">Continuar</ButtonBackgroundColorWidget>

      <p className={styles.divider}>ou entre com</p>
      <div className={styles.providers}>
        {!isAndroid && (
          <button type="button" className={styles.apple} onClick={() => void controller.signInWithSocial('Apple')}>
            Continuar com a Apple
          </button>
        )}
        {providers.map(({ name, mark }) => (
          <button key={name} type="button" onClick={() => void controller.signInWithSocial(name)}>
            {mark} {name}
          </button>
        ))}
      </div>

      <p className={styles.divider}>Novo por aqui?</p>
      <ButtonOutilneWidget onClick={() => controller.openStep('accountType')}>Criar conta</ButtonOutilneWidget>
    </Step>
  )
}
