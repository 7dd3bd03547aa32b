import { Hono } from 'hono'
import { type CatalogueProduct, findProduct } from '../catalogue'
import { findCart } from '../checkout/carts'
import { environment } from '../environment'

/** Recommends products that go well with those in the cart. The same address also serves the home: see `showcases.ts`. */
export const cartRecommendations = new Hono().post('/recomendacoes', async (c, next) => {
  const { name, secretKey, productId } = await c.req.json()
  if (name !== 'cart') return next()
  if (secretKey !== environment.SEARCH_SECRET_KEY) return c.json({ message: 'Chave inválida' }, 401)
  return c.json({ results: { top: [{ displays: [{ recommendations: findCompanions(productId).map(toRecommendationJson) }] }] } })
})

/** The checkout service has similar suggestions, which the app shows if the recommendations are empty. */
export const cartCompanions = new Hono().get('/carrinho/comprejunto/checkout/:cart', c => {
  const codes = findCart(c.req.param('cart'))?.lines.map(({ product }) => product.code) ?? []
  return c.json({ results: findCompanions(codes).slice(0, 6).map(toCompanionJson) })
})

/** Returns the products that customers often buy together with these ones, and similar products. */
function findCompanions(codes: number[]) {
  const inCart = codes.flatMap(code => findProduct(code) ?? [])
  const companionCodes = new Set(inCart.flatMap(({ buyTogether, similar }) => [...buyTogether, ...similar.slice(0, 4)]))
  return [...companionCodes].filter(code => !codes.includes(code)).flatMap(code => findProduct(code) ?? [])
}

const toRecommendationJson = (product: CatalogueProduct) => ({
  id: String(product.code),
  produto: product.name,
  foto1: product.pictures[0],
  billetPrice: product.cashPrice,
  preco: product.price,
  tensao: product.voltages.length ? product.voltage : '',
  codCategoria: { categoria: product.category.name },
  subCategoria: { subCategoria: product.subCategory.name },
  nomeMarca: product.brand.name,
})

const toCompanionJson = (product: CatalogueProduct) => ({
  id: product.code,
  nomeSku: product.name,
  imagem1: product.pictures[0],
  preco: product.cashPrice,
  tensao: product.voltages.length ? product.voltage : '',
  categoria: { nome: product.category.name },
  subCategoria: { subCategoria: product.subCategory.name },
  nomeMarca: product.brand.name,
})
