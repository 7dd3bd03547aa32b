import { expect, test, vi } from 'vitest'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { categories } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { CatalogueListController } from './CatalogueListController'

const { id, subCategories } = categories[0]!

async function openCategory(categoryId = id) {
  const list = new CatalogueListController(categoryId, () => ProductRepository.fetchSubCategories(categoryId))
  const atOnce = list.value?.length
  await vi.waitFor(() => expect(list.isLoading).toBe(false))
  return { list, atOnce }
}

test('a category without any is a failure', async () => {
  expect((await openCategory(999)).list).toMatchObject({ value: undefined, failure: {} })
})

test('a category without a code is not taken for the list of all categories', async () => {
  const all = new CatalogueListController(undefined, ProductRepository.fetchCategories)
  await vi.waitFor(() => expect(all.value).toBeDefined())
  expect((await openCategory(0)).list).toMatchObject({ value: undefined, failure: {} })
})

test('whoever comes back sees at once what was there before, also without network', async () => {
  await openCategory()
  sandbox.drop('')
  const { list, atOnce } = await openCategory()
  expect([atOnce, list.value?.length]).toEqual([subCategories.length, subCategories.length])
  expect(list.failure).toEqual({ reason: 'offline' })
})
