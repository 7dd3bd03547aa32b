import { ChevronDown, ChevronUp, X } from 'lucide-react'
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { IconButton } from '#/core/components/IconButton'
import { useBackHandler } from '#/routes/useBackHandler'
import styles from './FilterPanel.module.css'

export interface FilterGroup {
  title: string
  /** None while they are on their way, or can't be had. */
  rows: FilterRow[] | undefined
  /** Asks again for rows that can't be had. */
  onRetry?: () => void
  /** What is chosen, where its rows don't say it in the same words. */
  summary?: string
  /** Shows the first few until the customer wants more. */
  isCollapsible?: boolean
}

export interface FilterRow {
  label: string
  isChosen: boolean
  choose: () => void
}

type Props = {
  groups: FilterGroup[]
  /** The list behind the panel is on its way. */
  isLoading: boolean
  /** None where every list has an order and nothing narrows it. */
  onClear?: () => void
  onClose: () => void
  /** Titles of groups that show all their rows. A list that keeps them finds them so when the panel opens again. */
  expandedGroups?: Set<string>
  /** Above the groups. */
  children?: ReactNode
}

/** The side panel that sorts and narrows a list of products: draw it while it is open. Each choice counts at once. */
export function FilterPanel({ groups, isLoading, onClear, onClose, expandedGroups, children }: Props) {
  const dialog = useRef<HTMLDialogElement>(null)
  const [open, setOpen] = useState<string[]>([])
  const [expanded] = useState(() => expandedGroups ?? new Set<string>())

  // closes before it leaves the page: only then does the focus go back to where it was
  useLayoutEffect(() => {
    const panel = dialog.current
    panel?.showModal()
    return () => panel?.close()
  }, [])
  useBackHandler(() => {
    onClose()
    return true
  })

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes it as well
    <dialog
      ref={dialog}
      className={styles.panel}
      aria-label="Filtros"
      onClose={onClose}
      onClick={event => event.target === dialog.current && onClose()}
    >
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
              isOpen: open.includes(group.title),
              header: <Header {...group} />,
              body: <Rows key={group.title} {...group} expanded={expanded} />,
            }))}
            onExpansion={(position, wasOpen) => {
              const { title } = groups[position]!
              setOpen(wasOpen ? open.filter(each => each !== title) : [...open, title])
            }}
          />
        </div>
        {isLoading && <div role="status" aria-label="Carregando" className={styles.loading} />}
      </div>
    </dialog>
  )
}

function Header({ title, rows = [], summary }: FilterGroup) {
  const chosen = rows.filter(row => row.isChosen).map(row => row.label)
  return (
    <span className={styles.title}>
      {title} <small>{summary ?? chosen.join(', ')}</small>
    </span>
  )
}

/** More rows than these wait behind "Ver mais". */
const maxCollapsedRows = 5

function Rows({ title, rows, onRetry, isCollapsible, expanded }: FilterGroup & { expanded: Set<string> }) {
  const [showsAll, setShowsAll] = useState(expanded.has(title))
  const isLong = isCollapsible && rows && rows.length > maxCollapsedRows
  function toggle() {
    if (showsAll) expanded.delete(title)
    else expanded.add(title)
    setShowsAll(!showsAll)
  }

  const Arrow = showsAll ? ChevronUp : ChevronDown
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
  return (
    <>
      {(isLong && !showsAll ? rows.slice(0, maxCollapsedRows) : rows).map(({ label, isChosen, choose }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two prices can read the same, and no row changes its place
        <label key={place} className={styles.row}>
          {label}
          <input
            type="checkbox"
            checked={isChosen}
            onChange={event => {
              // the tick follows the choice: a tap on the order that holds already changes nothing
              event.currentTarget.checked = isChosen
              choose()
            }}
          />
        </label>
      ))}
      {isLong && (
        <button type="button" className={`${styles.row} ${styles.more}`} onClick={toggle}>
          {showsAll ? 'Ver menos' : 'Ver mais'}
          <Arrow size={20} aria-hidden />
        </button>
      )}
    </>
  )
}
