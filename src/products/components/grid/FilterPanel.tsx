import { ChevronDown, ChevronUp, X } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { IconButton } from '#/core/components/IconButton'
import { onBack } from '#/routes/stack'
import styles from './FilterPanel.module.css'

export interface FilterGroup {
  title: string
  options: FilterOption[]
  /** What is chosen, where its rows don't say it in the same words. */
  summary?: string
  /** Shows only the first five until the customer wants more. */
  isShortened?: boolean
}

interface FilterOption {
  key: string | number
  label: string
  isChosen: boolean
  onChoose: () => void
}

type Props = {
  groups: FilterGroup[]
  /** The list follows a choice: every choice counts at once, also during this. */
  isLoading: boolean
  onClear: () => void
  onClose: () => void
  /** Above the groups. */
  children?: ReactNode
}

/** The side panel that orders and narrows a list of products. Draw it while it is open. */
export function FilterPanel({ groups, isLoading, onClear, onClose, children }: Props) {
  const dialog = useRef<HTMLDialogElement>(null)
  const [openGroups, setOpenGroups] = useState<string[]>([])

  useEffect(() => dialog.current?.showModal(), [])

  useEffect(
    () =>
      onBack(() => {
        onClose()
        return true
      }),
    [onClose],
  )

  const toggle = (title: string) =>
    setOpenGroups(open => (open.includes(title) ? open.filter(each => each !== title) : [...open, title]))

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes it as well
    <dialog
      ref={dialog}
      className={styles.panel}
      aria-label="Filtros"
      aria-busy={isLoading}
      onClose={onClose}
      onClick={event => event.target === dialog.current && onClose()}
    >
      <div className={styles.content}>
        <header className={styles.header}>
          <h2>FILTROS</h2>
          <button type="button" className={styles.clear} onClick={onClear}>
            Limpar filtro
          </button>
          <IconButton label="Fechar" onClick={onClose}>
            <X size={24} />
          </IconButton>
        </header>
        {children}
        <ExpansionPanelList
          panels={groups.map(group => ({
            header: <GroupHeader {...group} />,
            body: <GroupOptions {...group} />,
            isOpen: openGroups.includes(group.title),
          }))}
          onExpansion={position => toggle(groups[position]!.title)}
        />
      </div>
    </dialog>
  )
}

function GroupHeader({ title, options, summary }: FilterGroup) {
  const chosen = options.filter(option => option.isChosen).map(option => option.label)
  return (
    <>
      <span className={styles.title}>{title}</span>
      <span className={styles.summary}>{summary ?? chosen.join(', ')}</span>
    </>
  )
}

const shortLength = 5

function GroupOptions({ options, isShortened }: FilterGroup) {
  const [showsAll, setShowsAll] = useState(!isShortened)
  return (
    <ul>
      {(showsAll ? options : options.slice(0, shortLength)).map(({ key, label, isChosen, onChoose }) => (
        <li key={key}>
          <label className={styles.option}>
            <span>{label}</span>
            <input type="checkbox" checked={isChosen} onChange={onChoose} />
          </label>
        </li>
      ))}
      {isShortened && options.length > shortLength && (
        <li>
          <button type="button" className={styles.more} onClick={() => setShowsAll(!showsAll)}>
            {showsAll ? 'Ver menos' : 'Ver mais'}
            {showsAll ? <ChevronUp size={18} aria-hidden /> : <ChevronDown size={18} aria-hidden />}
          </button>
        </li>
      )}
    </ul>
  )
}
