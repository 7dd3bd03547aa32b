/*
 * Runs the repository's listing and category functions against the sandbox. The first tests work
 * out what they expect from the sandbox's own catalogue, with the same filter and order as the
 * request. The later ones prepare an answer or a broken connection first, then check the address,
 * the kind of failure or the parsed result.
 */
import { expect, test } from 'vitest'
import { categories, products } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import * as ProductRepository from './ProductRepository'

const category = categories[0]!
const subCategory = category.subCategories[0]!
const sector = subCategory.sectors[0]!
const place = { categoryId: category.id, subCategoryId: subCategory.id }
/**
 * The base request, which each test spreads and overrides. Two limits of 0 mean any price, and `as
 * const` keeps `'V'` a literal that fits `Ordination`.
 */
const everything = { ...place, ordination: 'V', minValue: 0, maxValue: 0, page: 1 } as const

const onSale = products.filter(each => each.availability === 'sale' && each.subCategory.id === subCategory.id)
const codes = (list: { code: number }[]) => list.map(each => each.code)

test('products are returned in pages of twenty, sorted as requested', async () => {
  const byPrice = onSale.toSorted((one, other) => one.cashPrice - other.cashPrice)
  const first = await ProductRepository.fetchProductsCategory({ ...everything, ordination: 'P' })
  const second = await ProductRepository.fetchProductsCategory({ ...everything, ordination: 'P', page: 2 })
  // A last page that isn't full counts too: 41 products make 3 pages.
  expect(first.value?.maxPages).toBe(Math.ceil(onSale.length / 20))
  // Joining both pages in order reveals a product repeated or skipped between them. Comparing
  // prices instead of codes lets products of equal price come in either order.
  expect([first, second].flatMap(({ value }) => value!.products).map(each => each.billetPrice)).toEqual(
    byPrice.slice(0, 40).map(each => each.cashPrice),
  )
})

test('a filter by brand, sector or price returns exactly the matching products', async () => {
  const [brand] = (await ProductRepository.fetchBrandsSubCategory(category.id, subCategory.id)).value!
  const ofBrand = await ProductRepository.fetchProductsCategory({ ...everything, brand: brand!.brandId })
  // An empty page fails here as well, because an empty set doesn't equal a set with one name.
  expect(new Set(ofBrand.value!.products.map(each => each.nameManufacturer))).toEqual(new Set([brand!.brandName]))

  const top = (await ProductRepository.fetchPriceRangeSector(sector.id, subCategory.id)).value!
  const inSector = onSale.filter(each => each.sector.id === sector.id)
  // The range is the upper fifth of the sector's prices: if `top` is 1000, it runs from 800 to
  // 1000. `M` puts the highest price first, as the sort below does.
  const dear = { ...everything, ordination: 'M', minValue: top * 0.8, maxValue: top } as const
  const expected = inSector.filter(each => each.cashPrice >= top * 0.8).toSorted((one, other) => other.cashPrice - one.cashPrice)
  // Two functions with different addresses ask for the same sector, and must return the same
  // products in the same order.
  const [asSubCategory, asSector] = await Promise.all([
    ProductRepository.fetchProductsCategory({ ...dear, sector: sector.id }),
    ProductRepository.fetchProductsSector({ ...dear, sectorId: sector.id }),
  ])
  expect(codes(asSubCategory.value!.products)).toEqual(codes(expected).slice(0, 20))
  expect(codes(asSector.value!.products)).toEqual(codes(asSubCategory.value!.products))
})

// Each row holds a name, a call and the full address, written out by hand so that a moved or
// renamed parameter shows up. The last row also covers prices: 1399.98 stays as it is, and 2e3
// becomes `2000.0`.
test.each([
  [
    'a sub-category',
    () => ProductRepository.fetchProductsCategory({ ...everything, categoryId: 12, subCategoryId: 345 }),
    '/categoria/12/subcategoria/345/marca/0?ordenacao=V&pagina=0&qtd=0&faixainicial=0.0&faixafinal=0.0&page=1&rpp=20',
  ],
  [
    'a sector of a sub-category',
    () => ProductRepository.fetchProductsCategory({ ...everything, subCategoryId: 345, sector: 7 }),
    '/subcategoria/345/setor/7/produto?&marca=0&ordenacao=V&pagina=0&qtd=0&faixainicial=0.0&faixafinal=0.0&page=1&rpp=20',
  ],
  [
    'a sector',
    () =>
      ProductRepository.fetchProductsSector({ ...everything, subCategoryId: 345, sectorId: 7, minValue: 1399.98, maxValue: 2e3 }),
    '/subcategoria/345/setor/7/produto?ordenacao=V&marca=0&pagina=0&qtd=0&faixainicial=1399.98&faixafinal=2000.0&avaliacao&rpp=20&page=1',
  ],
])('the request for %s has the address that the service expects', async (_, fetchPage, address) => {
  // The empty `meta` has no page total, so `maxPages` falls back to 1.
  sandbox.answer(`GET https://product.sandbox${address}`, 200, { meta: {}, results: [{ codProduto: 5 }] })
  expect(await fetchPage()).toMatchObject({ value: { maxPages: 1, products: [{ code: 5 }] } })
})

// In the last row the status is a success, but `results` is an object instead of a list and `meta`
// is absent.
test.each([
  ['no network', () => sandbox.drop(''), 'offline'],
  ['a failing service', () => sandbox.answer('product.sandbox', 503), 'failing'],
  ['an answer without its data', () => sandbox.answer('product.sandbox', 200, { results: {} }), 'failing'],
])('%s is a failure, not an empty list', async (_, fail, reason) => {
  // This has to run before the requests below, which are sent as soon as the functions are called.
  fail()
  const answers = await Promise.all([
    ProductRepository.fetchProductsCategory(everything),
    ProductRepository.fetchBrandsSubCategory(category.id, subCategory.id),
    ProductRepository.fetchSectorsFromSubcategory(category.id, subCategory.id),
    ProductRepository.fetchSubCategories(category.id),
  ])
  for (const answer of answers) expect(answer).toMatchObject({ failure: { reason } })
})

// The third row is a success whose body has no list; the others leave `body` undefined.
test.each([[404], [204], [200, {}]])('the shop always has categories: %i is a failure', async (status, body?: unknown) => {
  sandbox.answer('product.sandbox', status, body)
  expect((await ProductRepository.fetchCategories()).failure).toBeDefined()
})

test('the sectors of a sub-category are found, whether the service sends its code as a number or as a text', async () => {
  const sectors = [{ codSetor: 1, nome: 'Serras' }]
  sandbox.answer('subcategoriasemrelacionada', 200, {
    results: [{ codSubCategoria: '345', setores: sectors }, { codSubCategoria: 346 }],
  })
  // 345 matches the code sent as a text, 346 matches a number but has no `setores`, and 347 isn't
  // in the answer. The last two give an empty list, not a failure.
  const answers = await Promise.all([345, 346, 347].map(id => ProductRepository.fetchSectorsFromSubcategory(12, id)))
  expect(answers.map(({ value }) => value)).toEqual([sectors, [], []])
})
