import type { ComponentProps } from 'react'
import styles from './IconButton.module.css'

/** A drawing that can be tapped: 44 px for the finger and a name for those who can't see it. */
export function IconButton({ label, className = '', ...rest }: ComponentProps<'button'> & { label: string }) {
  return <button type="button" {...rest} aria-label={label} className={`${styles.button} ${className}`} />
}
