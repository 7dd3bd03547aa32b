import { useEffect, useRef, useState } from 'react'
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
  const waitNotice = useRef<HTMLDivElement>(null)

  // so that a screen reader reads out how long the customer has to wait
  useEffect(() => {
    if (secondsLocked) waitNotice.current?.focus()
  }, [secondsLocked])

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
      {/* `aria-live` is off, because a screen reader would otherwise read out the time again every second */}
      <div ref={waitNotice} className={secondsLocked ? '' : 'sr-only'} role="status" aria-live="off" tabIndex={-1}>
        {secondsLocked > 0 && <CountDownTimer seconds={secondsLocked} onEnd={() => setSecondsLocked(0)} />}
      </div>
      <ButtonOutilneWidget onClick={() => controller.openStep('options')}>Entrar de outra forma</ButtonOutilneWidget>
    </Step>
  )
}
