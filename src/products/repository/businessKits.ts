import { read } from '#/core/models/read'
import { get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { BuildBusinessListProducts } from '#/products/models/business/BuildBusinessListProducts'
import { BusinessGroup, BusinessKit } from '#/products/models/business/BusinessGroup'

/** The kinds of business. */
export const getGroupList = () =>
  toResult(get(Environment.urlFavorites, '/grupos'), answer => {
    const { has, list } = answer.read('results')
    return has('value') ? list('value', BusinessGroup.fromJson) : undefined
  })

/** A kind of business with its kits. */
export const getGroupDetail = (id: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/listas/grupo/${id}`), answer => {
    const { list } = answer.read('results').object('value', read) ?? read({})
    const [group] = list('group', BusinessGroup.fromJson)
    return group && { group, kits: list('lists', BusinessKit.fromJson) }
  })

/** A kit's products by category. */
export const productsListGroup = (kit: number) =>
  toResult(get(Environment.urlFavorites, path`/favoritos/produtos/lista/${kit}`, { query: { agrupar: true } }), answer =>
    answer.list('results', BuildBusinessListProducts.fromDocument),
  )

/** What the products cost together, each given as "1001-2"; none when the service can't tell. */
export async function getPriceTotalProducts(products: string[]) {
  const answer = await post(Environment.urlProduct, '/projeto/monteseunegocio/preco', { products })
  const { integer, decimal } = answer.read('results')
  const installments = integer('quantidadeParcelas', null)
  const cash = decimal('precoParcela1', null)
  const installment = decimal(`precoParcela${installments}`, null)
  if (!answer.isOk || installments === null || cash === null || installment === null) return
  return { installments, installment, cash }
}
