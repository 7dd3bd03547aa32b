import { ChevronUp } from 'lucide-react'
import styles from './BottomPullArrowButton.module.css'

type Props = {
  isExpanded: boolean
  onClick: () => void
}

/** The tab on the upper edge of a bottom bar that shows and hides the bar's details. */
export const BottomPullArrowButton = ({ isExpanded, onClick }: Props) => (
  <button
    type="button"
    className={styles.tab}
    aria-expanded={isExpanded}
    aria-label={isExpanded ? 'Ocultar detalhes' : 'Ver detalhes'}
    onClick={onClick}
  >
    <ChevronUp size={20} aria-hidden />
  </button>
)
