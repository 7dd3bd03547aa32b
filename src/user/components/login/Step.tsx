import { type ReactNode, useEffect, useRef } from 'react'
import type { LoginController } from '#/user/controllers/login/LoginController'
import styles from './Step.module.css'

export type StepProps = { controller: LoginController }

type Props = {
  title: string
  text?: ReactNode
  onSubmit?: () => unknown
  children: ReactNode
}

/** The layout of all sign-in steps. If no field takes the focus, the title does, so that a screen reader announces the step. */
export function Step({ title, text, onSubmit, children }: Props) {
  const form = useRef<HTMLFormElement>(null)
  const heading = useRef<HTMLHeadingElement>(null)

  useEffect(() => {
    if (!form.current?.contains(document.activeElement)) heading.current?.focus({ preventScroll: true })
  }, [])

  return (
    <form
      ref={form}
      className={styles.step}
      onSubmit={event => {
        event.preventDefault()
        void onSubmit?.()
      }}
    >
      <header className={styles.header}>
        <h2 ref={heading} tabIndex={-1}>
          {title}
        </h2>
        {text && <p>{text}</p>}
      </header>
      {children}
    </form>
  )
}
