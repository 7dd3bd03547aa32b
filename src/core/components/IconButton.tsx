import type { ComponentProps } from 'react'
import styles from './IconButton.module.css'

/** A button with only an icon. It is 44 px wide and high, so that it is easy to tap. Screen readers read its `label`. */
export function IconButton({ label, className = '', ...rest }: ComponentProps<'button'> & { label: string }) {
  return <button type="button" {...rest} aria-label={label} className={`${styles.button} ${className}`} />
}
