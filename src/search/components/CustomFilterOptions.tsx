import { useState } from 'react'
import { Data } from '#/appConfig/Data'
import { CustomSwitch } from '#/core/components/CustomSwitch'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { FilterPanel } from '#/products/components/grid/FilterPanel'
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

/** Sorts and narrows a result of the search service. The panel stays open while the list follows. */
export function CustomFilterOptions(props: Props) {
  const { filterResults, filterSelected, isLoading, onChangeFilter, onClearFilter, onClose } = props
  // the narrowed result offers other rows: none takes another's place under the finger
  const [kept, keep] = useState<CustomFilterModel>()
  const offers = kept ?? filterResults
  function change(choice: FilterChange) {
    keep(offers)
    onChangeFilter(choice)
  }
  function clear() {
    keep(undefined)
    onClearFilter()
  }

  const groups = [
    {
      title: 'Ordenar por',
      rows: Object.entries(sortOptions).map(([sortBy, label]) => ({
        label,
        isChosen: sortBy === filterSelected.sortBy,
        choose: () => sortBy !== filterSelected.sortBy && change({ sortBy }),
      })),
    },
    ...titles.flatMap(([group, title]) => {
      const [offered, chosen] = [offers[group], filterSelected[group]]
      if (!offered.length) return []
      const rows = offered.map(facet => ({
        label: facet.label,
        isChosen: chosen.some(({ filter }) => filter === facet.filter),
        choose: () => change({ group, facet }),
      }))
      // a chosen value that the narrowed result no longer offers is still chosen
      return { title, summary: chosen.map(({ label }) => label).join(', '), rows, isCollapsible: group !== 'priceRanges' }
    }),
  ]
  const [express] = offers.deliveryExpress

  return (
    <FilterPanel groups={groups} isLoading={isLoading} onClear={clear} onClose={onClose}>
      {express && Data.genericConfig.habilitaEntregaZuno && (
        <label className={styles.express}>
          Entrega <ZunoMark height={22} />
          <CustomSwitch
            label="Entrega Zuno"
            color="var(--primary)"
            value={filterSelected.deliveryExpress[0]?.label.toLowerCase() === 'sim'}
            onChange={() => change({ group: 'deliveryExpress', facet: express })}
          />
        </label>
      )}
    </FilterPanel>
  )
}
