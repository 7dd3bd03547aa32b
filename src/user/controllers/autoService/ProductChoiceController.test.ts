/*
 * Checks which products of an order are offered and how the choice changes, using two fixed
 * deliveries as the service's answer. `loadChoice` prepares that answer, creates the controller
 * and waits until loading ends, so the tests start with a filled `products` list.
 */
import { expect, test, vi } from 'vitest'
import { sandbox } from '#sandbox/index'
import { ProductChoiceController } from './ProductChoiceController'

const deliveries = [
  {
    idEntrega: 51,
    itens: [
      { codProduto: 1, quantidade: 3, preco: '10.5', assistenciaTecnica: true },
      { codProduto: 2, quantidade: 1 },
    ],
  },
  { idEntrega: 52, itens: [{ codProduto: 3, quantidade: 1, assistenciaTecnica: true }] },
]

async function loadChoice(delivery?: string, isOffered = () => true) {
  sandbox.answer('/entregas', 200, { results: deliveries })
  const choice = new ProductChoiceController('7', delivery, isOffered)
  await vi.waitFor(() => expect(choice.isLoading).toBe(false))
  return choice
}

const getChosen = ({ chosen }: ProductChoiceController) => chosen.map(({ code, chosenQuantity }) => [code, chosenQuantity])

test('only the products of the given delivery are offered', async () => {
  expect((await loadChoice('51')).products.map(({ code }) => code)).toEqual(['1', '2'])
  // Without a delivery nothing matches, so the list is empty rather than holding the products of
  // all deliveries.
  expect((await loadChoice()).products).toEqual([])
})

test('the customer chooses some units, then all, then fewer again', async () => {
  const choice = await loadChoice('51')
  const [drill, saw] = choice.products as [never, never]
  choice.setChosenQuantity(drill, 2)
  expect([getChosen(choice), choice.areAllChosen]).toEqual([[['1', 2]], false])
  choice.setChosenQuantity(saw, 1)
  // Counts products, not units: the drill has only 2 of its 3 units chosen, but both products are
  // in the choice.
  expect(choice.areAllChosen).toBe(true)
  choice.chooseAllOrNone(true)
  expect(getChosen(choice)).toEqual([
    ['1', 3],
    ['2', 1],
  ])
  // Leaving out the quantity removes the drill, so one of two products remains.
  choice.setChosenQuantity(drill)
  expect([getChosen(choice), choice.areAllChosen]).toEqual([[['2', 1]], false])
  choice.chooseAllOrNone(false)
  expect(choice.chosen).toEqual([])
})

test('a failed reload keeps the products and the choice', async () => {
  const choice = await loadChoice('51')
  choice.chooseAllOrNone(true)
  sandbox.answer('/entregas', 500)
  // The failed load leaves the earlier `value` in place, which `products` reads, and `chosen` is
  // not touched by loading.
  await choice.load()
  expect(choice).toMatchObject({ failure: {}, products: { length: 2 }, chosen: { length: 2 } })
})
