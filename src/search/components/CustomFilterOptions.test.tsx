import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { CustomFilterModel } from '#/search/models/CustomFilterModel'
import { CustomFilterOptions } from './CustomFilterOptions'

const onChangeFilter = vi.fn()

beforeEach(() => {
  onChangeFilter.mockClear()
  Data.genericConfig.habilitaEntregaZuno = true
})
afterEach(cleanup)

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

function show(chosen: Partial<CustomFilterModel> = {}, json: unknown = answer) {
  const filterSelected = { ...CustomFilterModel.empty, ...chosen }
  const nothing = () => {}
  const filterResults = CustomFilterModel.fromJson(json, filterSelected.sortBy)
  const panel = { filterResults, filterSelected, isLoading: false, onChangeFilter, onClearFilter: nothing, onClose: nothing }
  render(<CustomFilterOptions {...panel} />)
  unfold()
  return filterResults
}

/** What is folded away isn't there yet. */
function unfold() {
  for (const header of screen.getAllByRole('button', { hidden: true, expanded: false })) fireEvent.click(header)
}

const boxes = () => screen.getAllByRole<HTMLInputElement>('checkbox', { hidden: true })
const labelOf = (box: HTMLInputElement) => box.labels?.[0]?.textContent
const labels = () => boxes().map(labelOf)
const ticked = () =>
  boxes()
    .filter(box => box.checked)
    .map(labelOf)
const tap = (label: string) => fireEvent.click(screen.getByLabelText(label))

test('offers what the answer holds, the store before other sellers, long lists in two steps', () => {
  const { priceRanges, brands } = show()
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
  expect(CustomFilterModel.toQuery(chosen)).toBe('&filter=d:5:2&filter=c:8:3:99.9:500')
})

test('a narrowed result may offer other prices: the chosen one stays ticked, and a tap takes it out', () => {
  const { priceRanges } = CustomFilterModel.fromJson(answer, 'relevance')
  const chosen = { ...CustomFilterModel.empty, priceRanges: [priceRanges[1]!] }
  show(chosen, { filters: [{ attribute: 'Preço', id: 8, values: [price(99.9, '500'), price(500, 1000)] }] })
  expect(ticked()).toEqual(['Relevância', 'R$ 100 - R$ 500'])
  tap('R$ 100 - R$ 500')
  expect(CustomFilterModel.withChange(chosen, onChangeFilter.mock.lastCall![0]).priceRanges).toEqual([])
})

test('rows stay where they are while a result is narrowed, until the filter is cleared', () => {
  const panel = (json: unknown) => {
    const filterResults = CustomFilterModel.fromJson(json, 'relevance')
    const nothing = () => {}
    const props = { filterResults, filterSelected: CustomFilterModel.empty, isLoading: false, onChangeFilter }
    return <CustomFilterOptions {...props} onClearFilter={nothing} onClose={nothing} />
  }
  const { rerender } = render(panel(answer))
  unfold()
  const before = labels()
  tap('Brenork')
  const narrowed = { filters: [group('Marca', 5, 'Vexi', 'Brenork')] }
  rerender(panel(narrowed))
  expect(labels()).toEqual(before)
  fireEvent.click(screen.getByText('Limpar filtro'))
  expect(labels().slice(5)).toEqual(['Brenork', 'Vexi'])
})

test('the order that holds already is not asked for again, and stays ticked', () => {
  show({ sortBy: 'ascPrice' })
  tap('Menor preço')
  expect(onChangeFilter).not.toHaveBeenCalled()
  expect(ticked()).toEqual(['Menor preço'])
  tap('Novidades')
  expect(onChangeFilter).toHaveBeenCalledWith({ sortBy: 'descDate' })
})

test('express delivery is offered only where the store has switched it on', () => {
  show()
  expect(screen.queryByLabelText('Entrega Zuno')).not.toBeNull()
  cleanup()
  Data.genericConfig.habilitaEntregaZuno = false
  show()
  expect(screen.queryByLabelText('Entrega Zuno')).toBeNull()
})
