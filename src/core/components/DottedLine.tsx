/*
 * Draws a separator line whose look comes from the stylesheet.
 */
import styles from './DottedLine.module.css'

export function DottedLine() {
  return <hr className={styles.line} />
}
