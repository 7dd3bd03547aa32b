import { BusyButton, type BusyButtonProps } from './BusyButton'
import styles from './ButtonBackgroundColorWidget.module.css'

type Props = BusyButtonProps & {
  height?: number
  /** Full width by default. */
  width?: number | string
  /** "purchase" is green, for the next step of a purchase. "danger" is red, for removing something. */
  tone?: 'purchase' | 'danger'
}

/** The filled button, for the main action of a screen. For all others, use the outlined `ButtonOutilneWidget` (spelled so). */
export function ButtonBackgroundColorWidget({ height = 48, width, tone, className = '', style, ...rest }: Props) {
  return (
    <BusyButton
      {...rest}
      data-tone={tone}
      className={`${styles.button} ${className}`}
      style={{ minHeight: height, width, ...style }}
    />
  )
}
