import { read } from '#/core/models/read'
import { get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { BuildBusinessListProducts } from '#/products/models/business/BuildBusinessListProducts'
import { BusinessGroup, BusinessKit } from '#/products/models/business/BusinessGroup'

/** Returns the kinds of business for which the store has kits of products. */
export const getGroupList = () =>
  toResult(get(Environment.urlFavorites, '/grupos'), answer => {
    const { has, list } = answer.read('results')
    // an answer without a list is a failure
    return has('value') ? list('value', BusinessGroup.fromJson) : undefined
  })

/** Returns one kind of business with its kits. */
export const getGroupDetail = (id: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/listas/grupo/${id}`), answer => {
    const value = answer.read('results').object('value', read)
    if (!value) return
    const [group] = value.list('group', BusinessGroup.fromJson)
    return group && { group, kits: value.list('lists', BusinessKit.fromJson) }
  })

/** Returns the products of a kit, grouped by category. */
export const productsListGroup = (kit: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/produtos/lista/${kit}`, { query: { agrupar: true } }), answer =>
    answer.parseList('results', BuildBusinessListProducts.fromDocument),
  )

/** Returns the total price. Each product is a code and a quantity, such as "1001-2". Undefined if there is no price. */
export async function getPriceTotalProducts(products: string[]) {
  const answer = await post(Environment.urlProduct, '/projeto/monteseunegocio/preco', { products })
  if (!answer.isOk) return
  const { integer, decimal } = answer.read('results')
  const installments = integer('quantidadeParcelas', null)
  if (installments === null) return
  // the keys contain the number of instalments: with ten of them, the price of each is "precoParcela10"
  const cash = decimal('precoParcela1', null)
  const installment = decimal(`precoParcela${installments}`, null)
  if (cash === null || installment === null) return
  return { installments, installment, cash }
}
