import type { ReactNode } from 'react'
import { replaceAll } from '#/routes/stack'
import { ButtonBackgroundColorWidget } from './ButtonBackgroundColorWidget'
import styles from './EmptyPage.module.css'

type Props = {
  /** An icon of 64 px or a drawing. */
  icon: ReactNode
  title: string
  text?: ReactNode
  /** The way on, a button: to the shop's home where there is no better one. */
  children?: ReactNode
}

/** In place of a list that has nothing in it. Not for one that could not be loaded: that is the `AsyncContent`'s. */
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
