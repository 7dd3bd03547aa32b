import { Hono } from 'hono'
import { type CatalogueProduct, findProduct } from '../catalogue'
import { findCart } from '../checkout/carts'
import { environment } from '../environment'

/** Recommends what goes with the products of a cart. The recommendations for the home have the same address. */
export const cartRecommendations = new Hono().post('/recomendacoes', async (c, next) => {
  const { name, secretKey, productId } = await c.req.json()
  if (name !== 'cart') return next()
  if (secretKey !== environment.SEARCH_SECRET_KEY) return c.json({ message: 'Chave inválida' }, 401)
  return c.json({ results: { top: [{ displays: [{ recommendations: companions(productId).map(recommendation) }] }] } })
})

/** The cart's own service knows companions too, for when nothing is recommended. */
export const cartCompanions = new Hono().get('/carrinho/comprejunto/checkout/:cart', c => {
  const codes = findCart(c.req.param('cart'))?.lines.map(({ product }) => product.code) ?? []
  return c.json({ results: companions(codes).slice(0, 6).map(companion) })
})

/** What was bought along with the products, without those that are there already. */
function companions(codes: number[]) {
  const inCart = codes.flatMap(code => findProduct(code) ?? [])
  const found = new Set(inCart.flatMap(({ buyTogether, similar }) => [...buyTogether, ...similar.slice(0, 4)]))
  return [...found].filter(code => !codes.includes(code)).flatMap(code => findProduct(code) ?? [])
}

const recommendation = (product: CatalogueProduct) => ({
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

const companion = (product: CatalogueProduct) => ({
  id: product.code,
  nomeSku: product.name,
  imagem1: product.pictures[0],
  preco: product.cashPrice,
  tensao: product.voltages.length ? product.voltage : '',
  categoria: { nome: product.category.name },
  subCategoria: { subCategoria: product.subCategory.name },
  nomeMarca: product.brand.name,
})
