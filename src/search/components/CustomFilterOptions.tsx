import { useState } from 'react'
import { Data } from '#/appConfig/Data'
import { CustomSwitch } from '#/core/components/CustomSwitch'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { FilterPanel } from '#/products/components/grid/FilterPanel'
import { CustomFilterModel, type FacetGroup, type FilterChange, hasFacet } from '#/search/models/CustomFilterModel'
import styles from './CustomFilterOptions.module.css'

type Props = {
  /** The filters that the latest result offers. */
  filterResults: CustomFilterModel
  filterSelected: CustomFilterModel
  /** True while the list behind the panel is loading. */
  isLoading: boolean
  /** Called at each tap, because there is no button that confirms the choice. */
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

const groupTitles: [group: FacetGroup, title: string][] = [
  ['categories', 'Categorias'],
  ['brands', 'Marcas'],
  ['priceRanges', 'Preço'],
  ['volts', 'Voltagem'],
  ['sellers', 'Vendido por'],
]

/** The panel that sorts and filters search results. It stays open while the list behind it loads again. */
export function CustomFilterOptions(props: Props) {
  const { filterResults, filterSelected, isLoading, onChangeFilter, onClearFilter, onClose } = props
  const [frozenFilters, setFrozenFilters] = useState<CustomFilterModel>()
  const shownFilters = frozenFilters ?? CustomFilterModel.addMissingChoices(filterResults, filterSelected)
  function changeFilter(change: FilterChange) {
    // A filtered result offers fewer values. Keep the old rows, so that they don't move while the customer taps them.
    setFrozenFilters(shownFilters)
    onChangeFilter(change)
  }
  function changeSortOrder(sortBy: string) {
    if (sortBy !== filterSelected.sortBy) changeFilter({ sortBy })
  }
  function clearFilter() {
    setFrozenFilters(undefined) // the panel then shows the filters that the new result offers
    onClearFilter()
  }

  const sortGroup = {
    title: 'Ordenar por',
    rows: Object.entries(sortOptions).map(([sortBy, label]) => ({
      label,
      isChosen: sortBy === filterSelected.sortBy,
      choose: () => changeSortOrder(sortBy),
    })),
  }
  const offeredGroups = groupTitles.filter(([group]) => shownFilters[group].length > 0)
  const filterGroups = offeredGroups.map(([group, title]) => {
    const chosen = filterSelected[group]
    const rows = shownFilters[group].map(facet => ({
      label: facet.label,
      isChosen: hasFacet(chosen, facet),
      choose: () => changeFilter({ group, facet }),
    }))
    // in the order in which the customer has chosen them, not in that of the rows
    const summary = chosen.map(({ label }) => label).join(', ')
    return { title, summary, rows, isCollapsible: group !== 'priceRanges' }
  })
  const [express] = shownFilters.deliveryExpress

  return (
    <FilterPanel groups={[sortGroup, ...filterGroups]} isLoading={isLoading} onClear={clearFilter} onClose={onClose}>
      {express && Data.genericConfig.habilitaEntregaZuno && (
        <label className={styles.express}>
          Entrega <ZunoMark height={22} />
          <CustomSwitch
            label="Entrega Zuno"
            color="var(--primary)"
            value={filterSelected.deliveryExpress[0]?.label.toLowerCase() === 'sim'}
            onChange={() => changeFilter({ group: 'deliveryExpress', facet: express })}
          />
        </label>
      )}
    </FilterPanel>
  )
}
