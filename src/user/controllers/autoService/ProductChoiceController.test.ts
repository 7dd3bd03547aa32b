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

async function choiceIn(delivery?: string, isOffered = () => true) {
  sandbox.answer('/entregas', 200, { results: deliveries })
  const choice = new ProductChoiceController('7', delivery, isOffered)
  await vi.waitFor(() => expect(choice.isLoading).toBe(false))
  return choice
}

const chosen = ({ chosen }: ProductChoiceController) => chosen.map(({ code, chosenQuantity }) => [code, chosenQuantity])

test('only products of the delivery in question are offered', async () => {
  expect((await choiceIn('51')).products.map(({ code }) => code)).toEqual(['1', '2'])
  expect((await choiceIn()).products).toEqual([])
})

test('a choice of some units becomes one of all, and shrinks again', async () => {
  const choice = await choiceIn('51')
  const [drill, saw] = choice.products as [never, never]
  choice.choose(drill, 2)
  expect([chosen(choice), choice.isAllChosen]).toEqual([[['1', 2]], false])
  choice.choose(saw, 1)
  expect(choice.isAllChosen).toBe(true)
  choice.chooseAll(true)
  expect(chosen(choice)).toEqual([
    ['1', 3],
    ['2', 1],
  ])
  choice.choose(drill)
  expect([chosen(choice), choice.isAllChosen]).toEqual([[['2', 1]], false])
  choice.chooseAll(false)
  expect(choice.chosen).toEqual([])
})

test('a failed call keeps what is shown and what is chosen', async () => {
  const choice = await choiceIn('51')
  choice.chooseAll(true)
  sandbox.answer('/entregas', 500)
  await choice.load()
  expect(choice).toMatchObject({ failure: {}, products: { length: 2 }, chosen: { length: 2 } })
})
