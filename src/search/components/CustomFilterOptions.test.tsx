/*
 * Renders the filter panel with facets parsed from a made-up answer of the search, and reads its
 * rows back as a user would see them. A tap only reaches the mock `onChangeFilter`, so the
 * selection doesn't change by itself: a test that needs the next state applies the reported change
 * with `CustomFilterModel.applyChange` and may render the panel again. The expected lists also
 * check the order of the rows.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { CustomFilterModel } from '#/search/models/CustomFilterModel'
import { CustomFilterOptions } from './CustomFilterOptions'

const onChangeFilter = vi.fn()

beforeEach(() => {
  onChangeFilter.mockClear()
  // `Data` is shared by all the tests, and the last one switches this off.
  Data.genericConfig.habilitaEntregaZuno = true
})
// Without this, the queries of the next test would also find the rows of the panel before.
afterEach(cleanup)

/**
 * The ids of the values count from 1 in the order of the labels, so "KVO" in the first group below
 * has the id 2.
 */
const group = (attribute: string, id: number, ...labels: string[]) => ({
  attribute,
  id,
  values: labels.map((label, index) => ({ id: index + 1, label, size: 3 })),
})
const price = (min: unknown, max: unknown) => ({ size: 1, unityId: 3, min: { value: min }, max: { value: max } })

const answer = {
  filters: [
    group('Marca', 5, 'Vexi', 'KVO', 'bosco', 'Tolma', 'Brenork', 'Quarvo'),
    group('Vendido por', 7, 'Ipê', 'Tor Vale', 'Araçá'),
    group('Entrega zuno', 9, 'Sim'),
    group('marca', 5, 'another name is another group'),
    { attribute: 'Preço', id: 8, values: [price(0, 99.9), price(99.9, '500')] },
  ],
}

const ignore = () => {}

/**
 * Values in `chosen` replace those of the empty model. The returned model holds the facets that
 * the panel was given, so that a test can expect exactly these in a change.
 */
function openPanel(chosen: Partial<CustomFilterModel> = {}, json: unknown = answer) {
  const filterSelected = { ...CustomFilterModel.empty, ...chosen }
  const filterResults = CustomFilterModel.fromJson(json, filterSelected.sortBy)
  const props = { filterResults, filterSelected, isLoading: false, onChangeFilter, onClearFilter: ignore, onClose: ignore }
  render(<CustomFilterOptions {...props} />)
  expandAllGroups()
  return filterResults
}

/** The rows of a closed group aren't in the document. */
function expandAllGroups() {
  // `getAllByRole` throws if it finds nothing, so at least one group must be closed when this
  // runs.
  for (const header of screen.getAllByRole('button', { hidden: true, expanded: false })) fireEvent.click(header)
}

const boxes = () => screen.getAllByRole<HTMLInputElement>('checkbox', { hidden: true })
const labelOf = (box: HTMLInputElement) => box.labels?.[0]?.textContent
const labels = () => boxes().map(labelOf)
/**
 * The sort orders are checkboxes too, so the current one is in this list even if no filter is
 * chosen.
 */
const ticked = () =>
  boxes()
    .filter(box => box.checked)
    .map(labelOf)
const tap = (label: string) => fireEvent.click(screen.getByLabelText(label))

test('the panel offers the filters of the answer: the store before other sellers, and long lists in two steps', () => {
  const { priceRanges, brands } = openPanel()
  // The first five labels are the sort orders. Of the six brands, five are shown at first, and
  // "bosco" appears only after "Ver mais".
  expect(labels().slice(5)).toEqual([
    ...['Brenork', 'KVO', 'Quarvo', 'Tolma', 'Vexi'],
    ...['R$ 0 - R$ 100', 'R$ 100 - R$ 500'],
    ...['Tor Vale', 'Araçá', 'Ipê'],
  ])
  fireEvent.click(screen.getByText('Ver mais'))
  expect(labels()).toContain('bosco')

  tap('R$ 100 - R$ 500')
  expect(onChangeFilter).toHaveBeenLastCalledWith({ group: 'priceRanges', facet: priceRanges[1] })
  const chosen = { ...CustomFilterModel.empty, priceRanges: [priceRanges[1]!], brands: [brands[1]!] }
  // The label rounds 99.9 to "R$ 100", but the parameter must keep the exact limit. The brand
  // gives `5:2`: the id of its group, then its own.
  expect(CustomFilterModel.toFacetParameters(chosen)).toEqual(['filter=d:5:2', 'filter=c:8:3:99.9:500'])
})

test('if the filtered result offers other prices, the chosen one stays ticked, and a tap removes it', () => {
  const { priceRanges } = CustomFilterModel.fromJson(answer, 'relevance')
  const chosen = { ...CustomFilterModel.empty, priceRanges: [priceRanges[1]!] }
  // The chosen range was second in the full answer and is first here, and it was parsed
  // separately. So neither its position nor the identity of the object can decide whether it's
  // ticked.
  openPanel(chosen, { filters: [{ attribute: 'Preço', id: 8, values: [price(99.9, '500'), price(500, 1000)] }] })
  expect(ticked()).toEqual(['Relevância', 'R$ 100 - R$ 500'])
  tap('R$ 100 - R$ 500')
  expect(CustomFilterModel.applyChange(chosen, onChangeFilter.mock.lastCall![0]).priceRanges).toEqual([])
})

test.each([
  ['nothing', { filters: [] }, []],
  ['only other brands', { filters: [group('Marca', 6, 'A', 'B', 'C', 'D', 'E')] }, ['A', 'B', 'C', 'D']],
])('if a result offers %s, the panel lists the chosen values first, and keeps them after a tap', (_, json, others) => {
  const { brands, deliveryExpress } = CustomFilterModel.fromJson(answer, 'relevance')
  const filterResults = CustomFilterModel.fromJson(json, 'relevance')
  // Both renderings need the same component with another selection, so that the state of the panel
  // survives. `openPanel` would start a new one.
  const panel = (filterSelected: CustomFilterModel) => {
    const props = { filterResults, filterSelected, isLoading: false, onChangeFilter, onClearFilter: ignore, onClose: ignore }
    return <CustomFilterOptions {...props} />
  }
  const chosen = { ...CustomFilterModel.empty, brands: [brands[3]!], deliveryExpress }
  const { rerender } = render(panel(chosen))
  expandAllGroups()
  expect(ticked()).toEqual(['Relevância', 'Tolma'])
  expect(screen.queryByRole('switch', { checked: true })).not.toBeNull()
  tap('Tolma')
  rerender(panel(CustomFilterModel.applyChange(chosen, onChangeFilter.mock.lastCall![0])))
  expect(ticked()).toEqual(['Relevância'])
  // "Tolma" is neither offered nor chosen now. Its row remains only because the tap froze the
  // rows. It takes one of the five visible places, which leaves four for the other brands.
  expect(labels().slice(5)).toEqual(['Tolma', ...others])
})

test('rows keep their places while the customer filters, until the filter is cleared', () => {
  const panel = (json: unknown) => {
    const filterResults = CustomFilterModel.fromJson(json, 'relevance')
    const props = { filterResults, filterSelected: CustomFilterModel.empty, isLoading: false, onChangeFilter }
    return <CustomFilterOptions {...props} onClearFilter={ignore} onClose={ignore} />
  }
  const { rerender } = render(panel(answer))
  expandAllGroups()
  const labelsBefore = labels()
  tap('Brenork')
  const filteredAnswer = { filters: [group('Marca', 5, 'Vexi', 'Brenork')] }
  rerender(panel(filteredAnswer))
  expect(labels()).toEqual(labelsBefore)
  fireEvent.click(screen.getByText('Limpar filtro'))
  // Clearing drops the frozen rows. The latest result is still `filteredAnswer`, so only its two
  // brands are left, in alphabetical order.
  expect(labels().slice(5)).toEqual(['Brenork', 'Vexi'])
})

test('a tap on the current sort order loads nothing, and it stays ticked', () => {
  openPanel({ sortBy: 'ascPrice' })
  tap('Menor preço')
  expect(onChangeFilter).not.toHaveBeenCalled()
  expect(ticked()).toEqual(['Menor preço'])
  tap('Novidades')
  expect(onChangeFilter).toHaveBeenCalledWith({ sortBy: 'descDate' })
})

test('the panel offers the express delivery only if the store has switched it on', () => {
  openPanel()
  expect(screen.queryByLabelText('Entrega Zuno')).not.toBeNull()
  cleanup()
  // The panel reads this while it renders, so it must change before `openPanel`. The answer is the
  // same both times.
  Data.genericConfig.habilitaEntregaZuno = false
  openPanel()
  expect(screen.queryByLabelText('Entrega Zuno')).toBeNull()
})
