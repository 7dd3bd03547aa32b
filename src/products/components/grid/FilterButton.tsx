import { SlidersHorizontal } from 'lucide-react'
import { IconButton } from '#/core/components/IconButton'
import styles from './FilterButton.module.css'

type Props = {
  label: string
  /** The list is sorted or narrowed: a mark says so. */
  isFiltered: boolean
  disabled: boolean
  onClick: () => void
}

/** Opens the `FilterPanel` of a list. */
export const FilterButton = ({ label, isFiltered, ...rest }: Props) => (
  <IconButton label={isFiltered ? `${label} (filtro ativo)` : label} {...rest}>
    <SlidersHorizontal size={22} />
    {isFiltered && <span className={styles.mark} />}
  </IconButton>
)
