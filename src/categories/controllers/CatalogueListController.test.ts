import { expect, test, vi } from 'vitest'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { categories } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { CatalogueListController } from './CatalogueListController'

const { id, subCategories } = categories[0]!

async function openCategory(categoryId = id) {
  const list = new CatalogueListController(categoryId, 'Solda', () => ProductRepository.fetchSubCategories(categoryId))
  const atOnce = list.entries.length
  await vi.waitFor(() => expect(list.isLoading).toBe(false))
  return { list, atOnce }
}

test('a list that could not be had says why, and the retry brings it', async () => {
  sandbox.drop('/subcategoria/imagem')
  const { list } = await openCategory()
  expect(list).toMatchObject({ failure: 'Sem Internet', entries: [] })
  sandbox.answer('/subcategoria/imagem', 200, '<html>')
  await list.load()
  expect(list.failure).toBe('Falha ao acessar Solda')
  sandbox.heal()
  await list.load()
  expect(list.failure).toBe('')
  expect(list.entries.map(each => each.subCategoyId)).toEqual(subCategories.map(each => each.id))
  expect((await openCategory(999)).list.failure).toBe('Falha ao acessar Solda')
})

test('a category without a code is not taken for the list of all categories', async () => {
  const all = new CatalogueListController(undefined, 'categorias', ProductRepository.fetchCategories)
  await vi.waitFor(() => expect(all.entries).not.toHaveLength(0))
  expect((await openCategory(0)).list).toMatchObject({ entries: [], failure: 'Falha ao acessar Solda' })
})

test('whoever comes back sees at once what was there before, also without network', async () => {
  await openCategory()
  sandbox.drop('/subcategoria/imagem')
  const { list, atOnce } = await openCategory()
  expect([atOnce, list.entries.length]).toEqual([subCategories.length, subCategories.length])
  expect(list.failure).toBe('Sem Internet')
})
