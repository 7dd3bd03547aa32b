/** Password managers file a password under the name that stands in the same form. */
export function HiddenUserName({ name }: { name: string }) {
  return <input className="sr-only" name="username" autoComplete="username" value={name} readOnly tabIndex={-1} aria-hidden />
}
