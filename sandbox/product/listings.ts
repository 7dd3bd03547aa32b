import { type Context, Hono } from 'hono'
import { type CatalogueProduct, categories, products } from '../catalogue'

const orders: Record<string, (one: CatalogueProduct, other: CatalogueProduct) => number> = {
  V: (one, other) => other.sold - one.sold,
  P: (one, other) => one.cashPrice - other.cashPrice,
  M: (one, other) => other.cashPrice - one.cashPrice,
  L: (one, other) => other.launched.localeCompare(one.launched),
  A: (one, other) => one.name.localeCompare(other.name, 'pt-BR'),
}

/** What the path of a request narrows the catalogue to. */
function placeOf(c: Context) {
  const [subCategory, sector] = [Number(c.req.param('subCategory')), Number(c.req.param('sector'))]
  return products.filter(
    product =>
      product.availability === 'sale' && product.subCategory.id === subCategory && (!sector || product.sector.id === sector),
  )
}

function listing(c: Context) {
  const { ordenacao = 'V', faixainicial, faixafinal, page, rpp, marca = c.req.param('marca') } = c.req.query()
  const [least, most, brand, size] = [Number(faixainicial), Number(faixafinal), Number(marca), Number(rpp) || 20]
  const found = placeOf(c)
    .filter(({ cashPrice }) => !most || (cashPrice >= least && cashPrice <= most))
    .filter(product => !brand || product.brand.id === brand)
    .sort(orders[ordenacao])
  const start = ((Number(page) || 1) - 1) * size
  return c.json({ meta: { totalpages: Math.ceil(found.length / size) }, results: found.slice(start, start + size).map(card) })
}

function topPrice(c: Context) {
  const prices = placeOf(c).map(({ cashPrice }) => cashPrice)
  return prices.length ? c.json({ results: [{ inicio: Math.min(...prices), fim: Math.max(...prices) }] }) : c.notFound()
}

/** Those with most products first. */
function brandsOf(c: Context) {
  const counts = new Map<CatalogueProduct['brand'], number>()
  for (const { brand } of placeOf(c)) counts.set(brand, (counts.get(brand) ?? 0) + 1)
  return [...counts].sort(([, one], [, other]) => other - one).map(([brand]) => brand)
}

export const listings = new Hono()
  .get('/categoria/:category/subcategoria/:subCategory/marca/:marca', listing)
  .get('/subcategoria/:subCategory/setor/:sector/produto', listing)

  .get('/subcategoria/:subCategory/faixaspreco', topPrice)
  .get('/subcategoria/:subCategory/setor/:sector/faixaspreco', topPrice)

  .get('/categoria/:category/subcategoria/:subCategory/marcas/elastic', c =>
    c.json({ results: brandsOf(c).map(({ id, name }) => ({ codMarca: id, marca: name })) }),
  )
  .get('/categoria/:category/subcategoria/:subCategory/setor/:sector/marca', c =>
    c.json({ results: brandsOf(c).map(({ id, name }) => ({ codigo: id, nome: name })) }),
  )

  .get('/categoria/:category/subcategoriasemrelacionada', c => {
    const category = categories.find(({ id }) => id === Number(c.req.param('category')))
    const results = category?.subCategories.map(({ id, name, sectors }) => ({
      codSubCategoria: id,
      subCategoria: name,
      setores: sectors.map(sector => ({ codSetor: sector.id, nome: sector.name })),
    }))
    return c.json({ results: results ?? [] })
  })

const card = (product: CatalogueProduct) => ({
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
