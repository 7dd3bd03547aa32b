/*
 * Checks how a seller's products load, filter and fail, with `sandbox` standing in for the
 * services. Creating a controller already sends requests, so a spy or prepared answer has to be in
 * place before `openSeller` runs.
 */
import { expect, test, vi } from 'vitest'
import { sandbox } from '#sandbox/index'
import { SellerController } from './SellerController'

/**
 * Retries until `isLoading` is false, so callers get a controller whose first load has ended,
 * whether it succeeded or failed.
 */
const openSeller = async (id: string) => {
  const controller = new SellerController(id)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  return controller
}

test('a seller’s products can be filtered, and the search service never gets the store’s token', async () => {
  const fetchSpy = vi.spyOn(sandbox, 'fetch')
  const controller = await openSeller('epi-do-vale')
  const total = controller.products!.length
  expect(controller.seller?.fantasyName).toBe('EPI do Vale')
  expect(controller.filterResults.sellers).toEqual([])
  // `changeFilter` reloads in the background, hence the wait for a shorter list on the next line.
  controller.changeFilter({ group: 'brands', facet: controller.filterResults.brands[0]! })
  await vi.waitFor(() => expect(controller.products!.length).toBeLessThan(total))
  const searches = fetchSpy.mock.calls.map(([request]) => request).filter(({ url }) => url.includes('navigates'))
  // One search for the first page and one after the filter change. `headers.get` returns null for
  // a header that isn't set. The seller's own request goes to `/mktplace`, so the filter above
  // drops it.
  expect(searches.map(({ headers }) => headers.get('authorization'))).toEqual([null, null])
})

test('the pictures of a seller are loaded over https', async () => {
  const pictures = { companyLogo: '//fotos.example/logo.png', bannerMobile: 'http://fotos.example/topo.jpg' }
  sandbox.answer('/mktplace', 200, { results: pictures })
  const { seller } = await openSeller('epi-do-vale')
  expect(seller).toMatchObject({ logo: 'https://fotos.example/logo.png', banner: 'https://fotos.example/topo.jpg' })
})

test.each([
  ['an unknown seller is null, which is no failure', 'nao-existe', () => {}, { seller: null, failure: undefined }],
  [
    'a seller who can’t be loaded is undefined, with the failure',
    'epi-do-vale',
    () => sandbox.answer('/mktplace', 500),
    { seller: undefined, failure: { reason: 'failing' } },
  ],
])('%s', async (_, id, fail, expected) => {
  // Has to come before `openSeller`, because the constructor already asks for the seller.
  fail()
  expect(await openSeller(id)).toMatchObject(expected)
})
