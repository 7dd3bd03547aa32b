import { DefaultTextFormFild } from '#/core/components/DefaultTextFormFild'
import { validatePassword } from '#/core/functions/validators'
import styles from './NewPasswordFields.module.css'

type Props = {
  label: string
  password: string
  repeated: string
  autoFocus?: boolean
  onChange: (password: string, repeated: string) => void
}

/** A new password and its repetition. */
export function NewPasswordFields({ label, password, repeated, autoFocus, onChange }: Props) {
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
        onChange={text => onChange(text, repeated)}
        validator={validatePassword}
      />
      {!password && <p className={styles.rule}>Use entre 6 a 20 caracteres</p>}
      <DefaultTextFormFild
        {...common}
        label="Confirme senha"
        name="repeated-password"
        enterKeyHint="done"
        value={repeated}
        onChange={text => onChange(password, text)}
        validator={text => (!text ? 'Preencha esse campo!' : text === password ? null : 'As senhas são diferentes!')}
      />
    </>
  )
}
