/*
 * Checks how the home's fetch functions treat answers without content, and which address a
 * banner's picture gets.
 */
import { expect, test } from 'vitest'
import { Environment } from '#/core/settings'
import { BannerModel } from '#/home/models/BannerModel'
import { sandbox } from '#sandbox/index'
import { fetchAdminBanners, fetchOffersOfTheDay } from './showcases'

// Even a successful status counts as a failure here if the body, such as {}, holds no results.
test.each([[404], [204], [200, {}]])(
  'the shop always has offers and banners: %i is a failure',
  async (status, body?: unknown) => {
    sandbox.answer('product.sandbox', status, body)
    for (const fetchList of [fetchOffersOfTheDay, fetchAdminBanners]) expect((await fetchList()).failure).toBeDefined()
  },
)

// With or without its leading slash, a path gets exactly one slash after the image host.
test.each([
  ['/banners/solda.jpg', `${Environment.imageHost}/banners/solda.jpg`],
  ['banners/solda.jpg', `${Environment.imageHost}/banners/solda.jpg`],
  ['', ''],
])('a banner’s picture "%s" has the address "%s"', (image, address) => {
  expect(BannerModel.fromJson({ image }).image).toBe(address)
})
