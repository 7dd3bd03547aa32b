import { ChevronUp } from 'lucide-react'
import styles from './BottomPullArrowButton.module.css'

type Props = {
  isExpanded: boolean
  onClick: () => void
}

/** The tab on the edge of a bar that opens and closes its breakdown. */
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
