import { BusyButton, type BusyButtonProps } from './BusyButton'
import styles from './ButtonBackgroundColorWidget.module.css'

type Props = BusyButtonProps & {
  height?: number
  /** Full width by default. */
  width?: number | string
  /** "purchase" leads on with it and is green, "danger" takes something away. */
  tone?: 'purchase' | 'danger'
}

/** The filled button: the loud one of a screen. All others are outlined. */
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
