import type { ReactNode } from 'react'
import { replaceAll } from '#/routes/stack'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './EmptyPage.module.css'

type Props = {
  /** An icon of 64 px or a drawing. */
  icon: ReactNode
  title: string
  text?: ReactNode
  /** A button for what the customer can do next. By default, it opens the home. */
  children?: ReactNode
}

/** Shown instead of an empty list. If a list couldn't be loaded, `AsyncContent` shows the failure. */
export const EmptyPage = ({ icon, title, text, children }: Props) => (
  <div className={styles.view} role="status">
    {icon}
    <h2>{title}</h2>
    {text && <p>{text}</p>}
    {children || <KeepShopping />}
  </div>
)

export const KeepShopping = ({ children = 'Continuar comprando' }: { children?: string }) => (
  <ButtonBackgroundColorWidget tone="purchase" onClick={() => void replaceAll('HomePage')}>
    {children}
  </ButtonBackgroundColorWidget>
)
