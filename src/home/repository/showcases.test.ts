import { expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { fetchAdminBanners, fetchOffersOfTheDay } from './showcases'

test.each([[404], [204], [200, {}]])(
  'the shop always has offers and banners: %i is a failure',
  async (status, body?: unknown) => {
    sandbox.answer('product.sandbox', status, body)
    for (const fetchList of [fetchOffersOfTheDay, fetchAdminBanners]) expect((await fetchList()).failure).toBeDefined()
  },
)
