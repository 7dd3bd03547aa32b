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

test('whoever comes back sees at once what was there before, also without network', async () => {
  await openCategory()
  sandbox.drop('/subcategoria/imagem')
  const { list, atOnce } = await openCategory()
  expect([atOnce, list.entries.length]).toEqual([subCategories.length, subCategories.length])
  expect(list.failure).toBe('Sem Internet')
})
