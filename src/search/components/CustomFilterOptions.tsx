import { ChevronDown, ChevronUp, X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { Data } from '#/appConfig/Data'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { CustomSwitch } from '#/core/components/CustomSwitch'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { IconButton } from '#/core/components/IconButton'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { onBack } from '#/routes/stack'
import type { CustomFilterModel, FacetGroup, FilterChange } from '#/search/models/CustomFilterModel'
import styles from './CustomFilterOptions.module.css'

type Props = {
  /** What the last result offers. */
  filterResults: CustomFilterModel
  /** What the customer has chosen of it. */
  filterSelected: CustomFilterModel
  /** The list behind the panel is on its way. */
  isLoading: boolean
  /** Each tap counts at once. */
  onChangeFilter: (change: FilterChange) => void
  onClearFilter: () => void
  onClose: () => void
}

const sortOptions = {
  relevance: 'Relevância',
  descDiscount: 'Maior disconto',
  ascPrice: 'Menor preço',
  descPrice: 'Maior preço',
  descDate: 'Novidades',
}

const titles: [group: FacetGroup, title: string][] = [
  ['categories', 'Categorias'],
  ['brands', 'Marcas'],
  ['priceRanges', 'Preço'],
  ['volts', 'Voltagem'],
  ['sellers', 'Vendido por'],
]

/** More values than these wait behind "Ver mais". */
const shortList = 5

/** The panel that sorts and narrows a result of the search service. It stays open while the list follows. */
export function CustomFilterOptions(props: Props) {
  const { filterResults, filterSelected, isLoading, onChangeFilter, onClearFilter, onClose } = props
  const dialog = useRef<HTMLDialogElement>(null)
  const close = useRef(onClose)
  close.current = onClose
  const [open, setOpen] = useState<string[]>([])

  useEffect(() => {
    dialog.current?.showModal()
    return onBack(() => {
      close.current()
      return true
    })
  }, [])

  const groups = [
    {
      title: 'Ordenar por',
      summary: sortOptions[filterSelected.sortBy as keyof typeof sortOptions],
      rows: Object.entries(sortOptions).map(([sortBy, label]) => ({
        label,
        isChosen: sortBy === filterSelected.sortBy,
        choose: () => sortBy !== filterSelected.sortBy && onChangeFilter({ sortBy }),
      })),
      isShortened: false,
    },
    ...titles.flatMap(([group, title]) => {
      const [offered, chosen] = [filterResults[group], filterSelected[group]]
      if (!offered.length) return []
      const rows = offered.map(facet => ({
        label: facet.label,
        isChosen: chosen.some(({ id }) => id === facet.id),
        choose: () => onChangeFilter({ group, facet }),
      }))
      return { title, summary: chosen.map(({ label }) => label).join(', '), rows, isShortened: group !== 'priceRanges' }
    }),
  ]
  const [express] = filterResults.deliveryExpress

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
          <ButtonOutilneWidget className={styles.clear} width="auto" height={36} onClick={onClearFilter}>
            Limpar filtro
          </ButtonOutilneWidget>
          <IconButton label="Fechar filtros" onClick={onClose}>
            <X size={24} />
          </IconButton>
        </header>
        <div className={styles.groups}>
          {express && Data.genericConfig.habilitaEntregaZuno && (
            <div className={styles.express}>
              Entrega <ZunoMark height={22} />
              <CustomSwitch
                label="Entrega Zuno"
                color="var(--primary)"
                value={filterSelected.deliveryExpress[0]?.label.toLowerCase() === 'sim'}
                onChange={() => onChangeFilter({ group: 'deliveryExpress', facet: express })}
              />
            </div>
          )}
          <ExpansionPanelList
            duration={500}
            panels={groups.map(({ title, summary, rows, isShortened }) => ({
              isOpen: open.includes(title),
              header: (
                <span className={styles.title}>
                  {title}
                  {summary && <small>{summary}</small>}
                </span>
              ),
              body: <Rows key={title} rows={rows} isShortened={isShortened} />,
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

type RowsProps = {
  rows: { label: string; isChosen: boolean; choose: () => void }[]
  isShortened: boolean
}

function Rows({ rows, isShortened }: RowsProps) {
  const [seeMore, setSeeMore] = useState(false)
  const isLong = isShortened && rows.length > shortList
  const Arrow = seeMore ? ChevronUp : ChevronDown
  return (
    <>
      {(isLong && !seeMore ? rows.slice(0, shortList) : rows).map(({ label, isChosen, choose }) => (
        <label key={label} className={styles.row}>
          {label}
          <input type="checkbox" checked={isChosen} onChange={choose} />
        </label>
      ))}
      {isLong && (
        <button type="button" className={`${styles.row} ${styles.more}`} onClick={() => setSeeMore(!seeMore)}>
          {seeMore ? 'Ver menos' : 'Ver mais'}
          <Arrow size={20} aria-hidden />
        </button>
      )}
    </>
  )
}
