import { read } from '#/core/models/read'
import { get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { BuildBusinessListProducts } from '#/products/models/business/BuildBusinessListProducts'
import { BusinessGroup, BusinessKit } from '#/products/models/business/BusinessGroup'

/** Returns the kinds of business for which the store has kits of products. */
export const getGroupList = () =>
  toResult(get(Environment.urlFavorites, '/grupos'), answer => {
    const { has, list } = answer.read('results')
    if (!has('value')) return undefined // counts as a failure
    return list('value', BusinessGroup.fromJson)
  })

/** Returns one kind of business with its kits. */
export const getGroupDetail = (id: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/listas/grupo/${id}`), answer => {
    const value = answer.read('results').object('value', read)
    if (!value) return undefined // counts as a failure
    const [group] = value.list('group', BusinessGroup.fromJson)
    return group && { group, kits: value.list('lists', BusinessKit.fromJson) }
  })

/** Returns the products of a kit, grouped by category. */
export const productsListGroup = (kit: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/produtos/lista/${kit}`, { query: { agrupar: true } }), answer =>
    answer.parseList('results', BuildBusinessListProducts.fromDocument),
  )

/** Returns the total price of products, each with its quantity: "1001-2" is two units of 1001. Undefined if there is no price. */
export async function getPriceTotalProducts(codesWithQuantities: string[]) {
  const answer = await post(Environment.urlProduct, '/projeto/monteseunegocio/preco', { products: codesWithQuantities })
  if (!answer.isOk) return
  const { integer, decimal } = answer.read('results')
  const installmentCount = integer('quantidadeParcelas', null)
  if (installmentCount === null) return
  const cash = decimal('precoParcela1', null)
  // for ten instalments, the price of each is in "precoParcela10"
  const installmentPrice = decimal(`precoParcela${installmentCount}`, null)
  if (cash === null || installmentPrice === null) return
  return { installmentCount, installmentPrice, cash }
}
