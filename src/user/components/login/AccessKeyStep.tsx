/*
 * Signs the customer in with the six-digit key sent to their e-mail address. The text field keeps
 * the key in local state and passes it to the controller either as soon as it is complete or when
 * the form is submitted. A request for another key goes through `clearKeyAndResend`, while the
 * controller's `nextKeyTime` decides how long the button for it stays disabled. The step reads
 * `controller.account`, so an account has to be set before it renders.
 */
import { useState } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { useCountdown } from '#/core/components/useCountdown'
import { hiddenEmail } from '#/core/functions/validators'
import { getFieldMask } from '#/core/utils/masks'
import styles from './AccessKeyStep.module.css'
import { Step, type StepProps } from './Step'
import { StepField } from './StepField'

/**
 * The mask and both length checks follow this number, but the field's label and error message
 * spell out the 6 themselves.
 */
const keyLength = 6
const mask = getFieldMask('0'.repeat(keyLength))

export function AccessKeyStep({ controller }: StepProps) {
  const [key, setKey] = useState('')
  /** Counts the requests for another access key. Each one replaces the text field by a new one, which shows no error message. */
  const [resendCount, setResendCount] = useState(0)

  // Passes `text` on rather than `key`, because `key` still holds the value of the last render,
  // one digit short when the sixth is typed.
  function setKeyAndSignInIfComplete(text: string) {
    setKey(text)
    if (text.length === keyLength) void controller.signInWithAccessKey(text)
  }

  function clearKeyAndResend() {
    // clear the old key now and not after the answer, because the phone may fill in the new one before that
    setKey('')
    setResendCount(resendCount + 1)
    return controller.openAccessKeyStep()
  }

  return (
    <Step
      title="Digite a chave de acesso"
      text={`Enviada para ${hiddenEmail(controller.account!.email)}`}
      onSubmit={() => controller.signInWithAccessKey(key)}
    >
      <div className={styles.key}>
        <StepField
          key={resendCount}
          controller={controller}
          label="Chave de 6 dígitos"
          name="key"
          mask={mask}
          autoFocus
          autoComplete="one-time-code"
          inputMode="numeric"
          enterKeyHint="go"
          value={key}
          onChange={setKeyAndSignInIfComplete}
          validator={text => (text.length < keyLength ? 'Digite os 6 números da chave.' : null)}
        />
      </div>
      <ButtonBackgroundColorWidget type="submit">Confirmar</ButtonBackgroundColorWidget>
      <ResendButton key={controller.nextKeyTime} controller={controller} onClick={clearKeyAndResend} />
    </Step>
  )
}

function ResendButton({ controller, onClick }: StepProps & { onClick: () => unknown }) {
  // Computed once per mount. The parent uses `nextKeyTime` as the `key`, so a new time mounts a
  // new button, which starts a new countdown.
  const [waitTime] = useState(() => controller.nextKeyTime - Date.now())
  // Rounded up, so that the button stays disabled through the last fraction of a second: 29,400 ms
  // show as 30 s, and 1 ms still as 1 s.
  const seconds = Math.ceil(useCountdown(waitTime) / 1000)
  return (
    <ButtonOutilneWidget disabled={seconds > 0} onClick={onClick}>
      {seconds > 0 ? `Reenviar chave em ${seconds} s` : 'Reenviar chave'}
    </ButtonOutilneWidget>
  )
}
