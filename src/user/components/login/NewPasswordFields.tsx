/*
 * Draws the two fields for a new password and its repetition. The parent owns both values and gets
 * each change through `onChange`. The rule about the length shows only while the first field is
 * empty.
 */
import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { getPasswordError } from '#/core/functions/validators'
import styles from './NewPasswordFields.module.css'

type Props = {
  label: string
  password: string
  repeatedPassword: string
  autoFocus?: boolean
  /** Gets only the changed field. A password manager causes two calls, one for each field: the second mustn't undo the first. */
  onChange: (typed: { password?: string; repeatedPassword?: string }) => void
}

export function NewPasswordFields({ label, password, repeatedPassword, autoFocus, onChange }: Props) {
  // 'new-password' on both fields lets a password manager suggest a password and fill it in twice.
  const common = { isPassword: true, autoComplete: 'new-password' } as const
  return (
    <>
      <DefaultTextFormFild
        {...common}
        label={label}
        name="new-password"
        autoFocus={autoFocus}
        enterKeyHint="next"
        value={password}
        onChange={password => onChange({ password })}
        validator={getPasswordError}
      />
      {!password && <p className={styles.rule}>Use entre 6 a 20 caracteres</p>}
      <DefaultTextFormFild
        {...common}
        label="Confirme senha"
        name="repeated-password"
        enterKeyHint="done"
        value={repeatedPassword}
        onChange={repeatedPassword => onChange({ repeatedPassword })}
        validator={text => getRepeatedPasswordError(text, password)}
      />
    </>
  )
}

/**
 * Gets the first password from the current render, so a later change to that field also makes the
 * repetition wrong. The texts must be identical: 'abc123' and 'abc12' give an error, while a match
 * returns undefined, which means no error.
 */
function getRepeatedPasswordError(text: string, password: string) {
  if (!text) return 'Preencha esse campo!'
  if (text !== password) return 'As senhas são diferentes!'
}
