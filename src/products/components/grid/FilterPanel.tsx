import { ChevronDown, ChevronUp, X } from 'lucide-react'
import { type MouseEvent, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { IconButton } from '#/core/components/IconButton'
import { useBackHandler } from '#/routes/useBackHandler'
import styles from './FilterPanel.module.css'

export interface FilterGroup {
  title: string
  /** Undefined while the rows are loading, and if they couldn't be loaded. */
  rows: FilterRow[] | undefined
  /** Loads the rows again. Pass it only if they couldn't be loaded: the group then shows an error and a retry button. */
  onRetry?: () => void
  /** Shown beside the title. By default, it lists the labels of the chosen rows. */
  summary?: string
  /** Shows only the first rows until the customer taps "Ver mais". */
  isCollapsible?: boolean
}

export interface FilterRow {
  label: string
  isChosen: boolean
  choose: () => void
}

type Props = {
  groups: FilterGroup[]
  /** True while the list of products behind the panel is loading. */
  isLoading: boolean
  /** Left out if the list can only be sorted, not filtered. */
  onClear?: () => void
  onClose: () => void
  /**
   * Titles of the groups that show all their rows. The panel changes this set when the customer expands a group. Pass the same
   * set when the panel reopens, so that these groups are still expanded.
   */
  expandedGroups?: Set<string>
  children?: ReactNode
}

/** Sorts and filters a list of products: each choice applies at once. The panel is open for as long as it is rendered. */
export function FilterPanel({ groups, isLoading, onClear, onClose, expandedGroups, children }: Props) {
  const dialog = useRef<HTMLDialogElement>(null)
  const [openGroups, setOpenGroups] = useState<string[]>([])
  const [expandedTitles] = useState(() => expandedGroups ?? new Set<string>())

  // closes the dialog before it is removed, because only `close` returns the focus to the button that opened it
  useLayoutEffect(() => {
    const panel = dialog.current
    panel?.showModal()
    return () => panel?.close()
  }, [])
  useBackHandler(() => {
    onClose()
    return true
  })

  function closeOnTapBeside(event: MouseEvent) {
    // a tap beside the panel hits the dialog itself, every other tap one of the elements inside
    if (event.target === dialog.current) onClose()
  }

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes it as well
    <dialog ref={dialog} className={styles.panel} aria-label="Filtros" onClose={onClose} onClick={closeOnTapBeside}>
      <div className={styles.content}>
        <header className={styles.header}>
          <h2>FILTROS</h2>
          {onClear && (
            <ButtonOutilneWidget className={styles.clear} width="auto" height={44} onClick={onClear}>
              Limpar filtro
            </ButtonOutilneWidget>
          )}
          <IconButton label="Fechar filtros" onClick={onClose}>
            <X size={24} />
          </IconButton>
        </header>
        <div className={styles.groups}>
          {children}
          <ExpansionPanelList
            duration={500}
            panels={groups.map(group => ({
              isOpen: openGroups.includes(group.title),
              header: <Header {...group} />,
              body: <Rows key={group.title} {...group} expandedTitles={expandedTitles} />,
            }))}
            onExpansion={(position, wasOpen) => {
              const { title } = groups[position]!
              setOpenGroups(wasOpen ? openGroups.filter(openTitle => openTitle !== title) : [...openGroups, title])
            }}
          />
        </div>
        {isLoading && <div role="status" aria-label="Carregando" className={styles.loading} />}
      </div>
    </dialog>
  )
}

function Header({ title, rows = [], summary }: FilterGroup) {
  const chosenLabels = rows.filter(row => row.isChosen).map(row => row.label)
  return (
    <span className={styles.title}>
      {title} <small>{summary ?? chosenLabels.join(', ')}</small>
    </span>
  )
}

/** How many rows a collapsible group shows above "Ver mais". */
const maxCollapsedRows = 5

function Rows({ title, rows, onRetry, isCollapsible, expandedTitles }: FilterGroup & { expandedTitles: Set<string> }) {
  const [isExpanded, setExpanded] = useState(expandedTitles.has(title))

  function toggleExpanded() {
    // the set remembers this for the next time that the panel opens
    if (isExpanded) expandedTitles.delete(title)
    else expandedTitles.add(title)
    setExpanded(!isExpanded)
  }

  if (!rows && onRetry) {
    return (
      <p role="alert" className={styles.row}>
        Não foi possível carregar.
        <button type="button" className={styles.more} onClick={onRetry}>
          Tentar novamente
        </button>
      </p>
    )
  }
  if (!rows) return <p className={styles.row}>Carregando...</p>

  const hasMoreButton = isCollapsible && rows.length > maxCollapsedRows
  const visibleRows = hasMoreButton && !isExpanded ? rows.slice(0, maxCollapsedRows) : rows
  const Arrow = isExpanded ? ChevronUp : ChevronDown
  return (
    <>
      {visibleRows.map(({ label, isChosen, choose }, position) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two price ranges can have the same label, and rows keep their order
        <label key={position} className={styles.row}>
          {label}
          <input
            type="checkbox"
            checked={isChosen}
            onChange={event => {
              // Undo the browser's own tick, because only `isChosen` decides. A tap on the current sorting must not untick it.
              event.currentTarget.checked = isChosen
              choose()
            }}
          />
        </label>
      ))}
      {hasMoreButton && (
        <button type="button" className={`${styles.row} ${styles.more}`} onClick={toggleExpanded}>
          {isExpanded ? 'Ver menos' : 'Ver mais'}
          <Arrow size={20} aria-hidden />
        </button>
      )}
    </>
  )
}
