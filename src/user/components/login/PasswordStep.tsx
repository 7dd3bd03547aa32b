import { useState } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { CountDownTimer } from '#/core/components/CountDownTimer'
import { hiddenEmail } from '#/core/functions/validators'
import { passwordLock } from '#/user/controllers/login/passwordLock'
import { HiddenUserName } from './HiddenUserName'
import { Step, type StepProps } from './Step'
import { StepField } from './StepField'

export function PasswordStep({ controller }: StepProps) {
  const [password, setPassword] = useState('')
  const [secondsLocked, setSecondsLocked] = useState(passwordLock.secondsLeft)

  async function signIn() {
    if (secondsLocked) return
    await controller.signInWithPassword(password)
    // 0, unless the customer has typed too many wrong passwords and has to wait
    setSecondsLocked(passwordLock.secondsLeft)
  }

  return (
    <Step title="Digite sua senha" text={`Conta ${hiddenEmail(controller.account!.email)}`} onSubmit={signIn}>
      {/* what the customer has typed, not the account's e-mail address, which may be somebody else's */}
      <HiddenUserName name={controller.login} />
      <StepField
        controller={controller}
        label="Senha"
        name="password"
        isPassword
        autoFocus
        autoComplete="current-password"
        enterKeyHint="go"
        value={password}
        onChange={setPassword}
        validator={text => (text.trim() ? null : 'Preencha esse campo!')}
      />
      <ButtonBackgroundColorWidget type="submit" disabled={secondsLocked > 0}>
        Entrar
      </ButtonBackgroundColorWidget>
      {secondsLocked > 0 && <CountDownTimer seconds={secondsLocked} onEnd={() => setSecondsLocked(0)} />}
      <ButtonOutilneWidget onClick={() => controller.openStep('options')}>Entrar de outra forma</ButtonOutilneWidget>
    </Step>
  )
}
