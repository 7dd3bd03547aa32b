import { expect, test, vi } from 'vitest'
import { sandbox } from '#sandbox/index'
import { SellerController } from './SellerController'

const loaded = async (id: string) => {
  const controller = new SellerController(id)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

test('a shop shows its own products, which a choice narrows; the search service gets none of the store’s keys', async () => {
  const asked = vi.spyOn(sandbox, 'fetch')
  const controller = await loaded('epi-do-vale')
  const all = controller.products!.length
  expect(controller.seller?.fantasyName).toBe('EPI do Vale')
  expect(controller.filterResults.sellers).toEqual([])
  controller.changeFilter({ group: 'brands', facet: controller.filterResults.brands[0]! })
  await vi.waitFor(() => expect(controller.products!.length).toBeLessThan(all))
  const questions = asked.mock.calls.map(([request]) => request).filter(({ url }) => url.includes('navigates'))
  expect(questions.map(({ headers }) => headers.get('authorization'))).toEqual([null, null])
})

test.each([
  ['no such shop', 'nao-existe', () => {}, { seller: null, failure: undefined }],
  [
    'no word of the shop',
    'epi-do-vale',
    () => sandbox.answer('/mktplace', 500),
    { seller: undefined, failure: { reason: 'failing' } },
  ],
])('%s is told as it is', async (_, id, fail, told) => {
  fail()
  expect(await loaded(id)).toMatchObject(told)
})
