import { Star } from 'lucide-react'
import { BusyButton } from '#/core/components/BusyButton'
import styles from './MainBadge.module.css'

type Props = {
  isMain: boolean
  type: 'Endereço' | 'Empresa'
  onChoose?: () => unknown
  disabled?: boolean
}

/** Marks the main address or company. For any other, shows a button that makes it the main one. */
export function MainBadge({ isMain, type, onChoose, disabled }: Props) {
  if (isMain) {
    return (
      <span className={styles.main}>
        <Star size={16} fill="currentColor" aria-hidden />
        {type} Principal
      </span>
    )
  }
  return (
    <BusyButton className={styles.other} disabled={disabled} onClick={onChoose}>
      <Star size={16} aria-hidden />
      Definir como {type.toLowerCase()} principal
    </BusyButton>
  )
}
