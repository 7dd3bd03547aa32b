import { SlidersHorizontal } from 'lucide-react'
import { IconButton } from '#/core/components/IconButton'
import styles from './FilterButton.module.css'

type Props = {
  label: string
  /** True if the customer has sorted or filtered the list. The button then has a mark. */
  isFiltered: boolean
  disabled: boolean
  onClick: () => void
}

export const FilterButton = ({ label, isFiltered, ...rest }: Props) => (
  <IconButton label={isFiltered ? `${label} (filtro ativo)` : label} {...rest}>
    <SlidersHorizontal size={22} />
    {isFiltered && <span className={styles.mark} />}
  </IconButton>
)
