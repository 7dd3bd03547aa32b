/*
 * Serves the product lists of sub-categories and sectors, with the price range and brands to
 * filter them by. The handlers for products, prices and brands all start from `findProducts`,
 * which reads the route's parameters, so the three agree on which products are for sale. Filters,
 * order and page are then applied to the product list alone.
 */
import { type Context, Hono } from 'hono'
import { type CatalogueProduct, categories, products } from '../catalogue'

const comparers: Record<string, (one: CatalogueProduct, other: CatalogueProduct) => number> = {
  V: (one, other) => other.sold - one.sold,
  P: (one, other) => one.cashPrice - other.cashPrice,
  M: (one, other) => other.cashPrice - one.cashPrice,
  // Compares the dates as texts, the greatest first.
  L: (one, other) => other.launched.localeCompare(one.launched),
  A: (one, other) => one.name.localeCompare(other.name, 'pt-BR'),
}

/** Returns the products of the sub-category, and of the sector if there is one, that the address of the request names. */
function findProducts(c: Context) {
  // Routes without a sector give NaN here, which turns the sector filter off. The parameters are
  // read by name, so a new route must also call them `subCategory` and `sector`.
  const [subCategoryId, sectorId] = [Number(c.req.param('subCategory')), Number(c.req.param('sector'))]
  return products
    .filter(({ availability }) => availability === 'sale')
    .filter(({ subCategory }) => subCategory.id === subCategoryId)
    .filter(({ sector }) => !sectorId || sector.id === sectorId)
}

function sendListing(c: Context) {
  // The brand can come from the query or from the path; the query wins.
  const { ordenacao = 'V', faixainicial, faixafinal, page, rpp, marca = c.req.param('marca') } = c.req.query()
  const [minPrice, maxPrice, brandId, size] = [Number(faixainicial), Number(faixafinal), Number(marca), Number(rpp) || 20]
  // The filters return new arrays, so sorting doesn't reorder the shared catalogue. The price
  // range only counts if `faixafinal` is given; `faixainicial` alone changes nothing.
  const matches = findProducts(c)
    .filter(({ cashPrice }) => !maxPrice || (cashPrice >= minPrice && cashPrice <= maxPrice))
    .filter(({ brand }) => !brandId || brand.id === brandId)
    .sort(comparers[ordenacao])
  // Page 3 with 20 per page starts at index 40. A missing or zero page counts as the first.
  const start = ((Number(page) || 1) - 1) * size
  const results = matches.slice(start, start + size).map(toCardJson)
  return c.json({ meta: { totalpages: Math.ceil(matches.length / size) }, results })
}

function sendPriceRange(c: Context) {
  const prices = findProducts(c).map(({ cashPrice }) => cashPrice)
  // Without products, Math.min would return Infinity, which JSON can't express, hence the 404.
  return prices.length ? c.json({ results: [{ inicio: Math.min(...prices), fim: Math.max(...prices) }] }) : c.notFound()
}

/** Returns the brands of the products, those with the most products first. */
function findBrands(c: Context) {
  // The key is the brand object itself, so products only count together if they share that object.
  const counts = new Map<CatalogueProduct['brand'], number>()
  for (const { brand } of findProducts(c)) counts.set(brand, (counts.get(brand) ?? 0) + 1)
  // Brands with equal counts stay in the order in which they were found.
  return [...counts].sort(([, one], [, other]) => other - one).map(([brand]) => brand)
}

export const listings = new Hono()
  .get('/categoria/:category/subcategoria/:subCategory/marca/:marca', sendListing)
  .get('/subcategoria/:subCategory/setor/:sector/produto', sendListing)

  .get('/subcategoria/:subCategory/faixaspreco', sendPriceRange)
  .get('/subcategoria/:subCategory/setor/:sector/faixaspreco', sendPriceRange)

  .get('/categoria/:category/subcategoria/:subCategory/marcas/elastic', c =>
    c.json({ results: findBrands(c).map(({ id, name }) => ({ codMarca: id, marca: name })) }),
  )
  .get('/categoria/:category/subcategoria/:subCategory/setor/:sector/marca', c =>
    c.json({ results: findBrands(c).map(({ id, name }) => ({ codigo: id, nome: name })) }),
  )

  .get('/categoria/:category/subcategoriasemrelacionada', c => {
    const category = categories.find(({ id }) => id === Number(c.req.param('category')))
    const results = category?.subCategories.map(({ id, name, sectors }) => ({
      codSubCategoria: id,
      subCategoria: name,
      setores: sectors.map(sector => ({ codSetor: sector.id, nome: sector.name })),
    }))
    // An unknown category gives an empty list here, not a 404.
    return c.json({ results: results ?? [] })
  })

/**
 * `bitFreteGratis` is only true for free shipping nationwide, while `freteGratis` carries any
 * shipping text, or null if it's empty.
 */
const toCardJson = (product: CatalogueProduct) => ({
  codProduto: product.code,
  idSku: product.sku,
  produto: product.name,
  foto1: product.pictures[0],
  billetPrice: product.cashPrice,
  installmentPaymentValue: product.installmentValue,
  installmentPaymentQuantity: product.installmentCount,
  estoque: product.stock,
  pontosAVista: product.points,
  bitFreteGratis: product.freeShipping === 'national',
  freteGratis: product.freeShippingText || null,
  entregaZuno: product.expressDelivery,
  descontoPromocao: product.discount,
  oldPrice: product.oldPrice,
  categoryDescript: product.category.name,
  subcategoria: product.subCategory.name,
  nomeSetor: product.sector.name,
  nameManufacturer: product.brand.name,
})
