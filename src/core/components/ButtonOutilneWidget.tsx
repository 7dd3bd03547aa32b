import { BusyButton, type BusyButtonProps } from './BusyButton'
import styles from './ButtonOutilneWidget.module.css'

type Props = BusyButtonProps & {
  height?: number
  /** Full width by default. */
  width?: number | string
  /** The colour of the border and the label. Use one of the theme's text colours, because others may be illegible. */
  color?: string
  borderWidth?: number
}

/** The outlined button, for all actions except the main one of a screen. */
export function ButtonOutilneWidget({ height = 48, width, color, borderWidth, className = '', style, ...rest }: Props) {
  return (
    <BusyButton
      {...rest}
      className={`${styles.button} ${className}`}
      style={{ minHeight: height, width, borderWidth, ...(color ? { '--label': color } : {}), ...style }}
    />
  )
}
