/** Tells a password manager to which account the password in the same form belongs. Nobody sees this field. */
export function HiddenUserName({ name }: { name: string }) {
  return <input className="sr-only" name="username" autoComplete="username" value={name} readOnly tabIndex={-1} aria-hidden />
}
