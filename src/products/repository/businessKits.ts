import { read } from '#/core/models/read'
import { get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { BuildBusinessListProducts } from '#/products/models/business/BuildBusinessListProducts'
import { BusinessGroup } from '#/products/models/business/BusinessGroup'
import { BusinessKit } from '#/products/models/business/BusinessKit'

/** Returns the kinds of business for which the store has kits of products. */
export const getGroupList = () =>
  toResult(get(Environment.urlFavorites, '/grupos'), answer => {
    const { has, list } = answer.read('results')
    if (!has('value')) return undefined // counts as a failure
    return list('value', BusinessGroup.fromJson)
  })

/** Returns one kind of business, such as a carpentry, and the kits of products that the store has put together for it. */
export const getGroupDetail = (id: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/listas/grupo/${id}`), answer =>
    answer.read('results').object('value', json => {
      const { list } = read(json)
      const [group] = list('group', BusinessGroup.fromJson) // a list with one entry
      if (!group) return undefined // counts as a failure
      return { group, kits: list('lists', BusinessKit.fromJson) }
    }),
  )

/** Returns the products of a kit, grouped by category. */
export const productsListGroup = (kit: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/produtos/lista/${kit}`, { query: { agrupar: true } }), answer =>
    // each entry is a category with its products
    answer.parseList('results', BuildBusinessListProducts.fromDocument),
  )

/** Returns the total price of products, each with its quantity: "1001-2" is two units of 1001. Undefined if there is no price. */
export async function getPriceTotalProducts(codesWithQuantities: string[]) {
  const answer = await post(Environment.urlProduct, '/projeto/monteseunegocio/preco', { products: codesWithQuantities })
  if (!answer.isOk) return
  const { integer, decimal } = answer.read('results')
  const installmentCount = integer('quantidadeParcelas', null)
  if (installmentCount === null) return
  // "precoParcela1" is the price in one payment, and "precoParcela10" the price of each of ten instalments
  const cash = decimal('precoParcela1', null)
  const installmentPrice = decimal(`precoParcela${installmentCount}`, null)
  if (cash === null || installmentPrice === null) return
  return { installmentCount, installmentPrice, cash }
}
