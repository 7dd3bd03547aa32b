import styles from './LoadWidget.module.css'

type Props = {
  message?: string
  color?: string
  /** Covers the whole page, so that nothing on the page can be tapped. */
  isVeil?: boolean
}

/** The loading animation: a shopping cart inside a turning ring. */
export function LoadWidget({ message, color, isVeil = false }: Props) {
  const view = (
    <div role="status" className={styles.view} style={{ color }}>
      <svg
        className={styles.drawing}
        viewBox="0 0 72 72"
        fill="none"
        stroke="currentColor"
        strokeLinecap="round"
        aria-hidden="true"
      >
        <circle cx="36" cy="36" r="33" strokeWidth="3" opacity="0.2" />
        <circle className={styles.ring} cx="36" cy="36" r="33" strokeWidth="3" strokeDasharray="58 150" />
        <g className={styles.cart} strokeWidth="3" strokeLinejoin="round">
          <path d="M18 23h5.5l5 20h18.5l4.5-14H25.5" />
          <circle cx="31" cy="50" r="2" />
          <circle cx="45" cy="50" r="2" />
        </g>
      </svg>
      {message ? <p className={styles.message}>{message}</p> : <span className={styles.spoken}>Carregando</span>}
    </div>
  )
  if (!isVeil) return view
  return (
    <div className={styles.veil} data-veil>
      {view}
    </div>
  )
}
