/*
 * These tests open category lists through `CatalogueListController` and check what is shown at
 * once, after loading and after a failure. Lists are remembered between openings, so the order of
 * the calls within a test matters.
 */
import { expect, test, vi } from 'vitest'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { categories } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { CatalogueListController } from './CatalogueListController'

const { id, subCategories } = categories[0]!

async function openCategory(categoryId = id) {
  // The length is read before anything is awaited, so it tells what the list shows before the
  // service answers.
  const list = new CatalogueListController(categoryId, () => ProductRepository.fetchSubCategories(categoryId))
  const initialLength = list.value?.length
  await vi.waitFor(() => expect(list.isLoading).toBe(false))
  return { list, initialLength }
}

test('a category without sub-categories is a failure', async () => {
  expect((await openCategory(999)).list).toMatchObject({ value: undefined, failure: {} })
})

test('a category with the id 0 does not show the list of all categories', async () => {
  const all = new CatalogueListController(undefined, ProductRepository.fetchCategories)
  await vi.waitFor(() => expect(all.value).toBeDefined())
  // The list of all categories is loaded by now, so an id of 0 that was treated like `undefined`
  // would show it.
  expect((await openCategory(0)).list).toMatchObject({ value: undefined, failure: {} })
})

test('a category that is opened again shows its list at once, also without network', async () => {
  await openCategory()
  sandbox.drop('')
  const { list, initialLength } = await openCategory()
  expect([initialLength, list.value?.length]).toEqual([subCategories.length, subCategories.length])
  expect(list.failure).toEqual({ reason: 'offline' })
})
