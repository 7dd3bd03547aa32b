import { BusyButton, type BusyButtonProps } from './BusyButton'
import styles from './ButtonBackgroundColorWidget.module.css'

type Props = BusyButtonProps & {
  height?: number
  /** Full width by default. */
  width?: number | string
  /** A colour of the theme under white text, such as `var(--success)`. */
  background?: string
}

/** The filled button. */
export function ButtonBackgroundColorWidget({ height = 48, width, background, className = '', style, ...rest }: Props) {
  const colours = background && { background, '--label': '#fff' }
  return (
    <BusyButton
      {...rest}
      className={`${styles.button} ${className}`}
      style={{ minHeight: height, width, ...(colours || {}), ...style }}
    />
  )
}
