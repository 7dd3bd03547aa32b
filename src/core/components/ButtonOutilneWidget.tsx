import { BusyButton, type BusyButtonProps } from './BusyButton'
import styles from './ButtonOutilneWidget.module.css'

type Props = BusyButtonProps & {
  height?: number
  /** Full width by default. */
  width?: number | string
  /** Of the border and the label: a colour of the theme that is legible as text. */
  color?: string
  borderWidth?: number
}

/** The outlined button. */
export function ButtonOutilneWidget({ height = 48, width, color, borderWidth, className = '', style, ...rest }: Props) {
  return (
    <BusyButton
      {...rest}
      className={`${styles.button} ${className}`}
      style={{ minHeight: height, width, borderWidth, ...(color ? { '--label': color } : {}), ...style }}
    />
  )
}
