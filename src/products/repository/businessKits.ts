import { read } from '#/core/models/read'
import { get, path, post } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { BuildBusinessListProducts } from '#/products/models/business/BuildBusinessListProducts'
import { BusinessGroup, BusinessKit } from '#/products/models/business/BusinessGroup'

/** The kinds of business; none when the service gives no list. */
export async function getGroupList() {
  const answer = await get(Environment.urlFavorites, '/grupos')
  const { has, list } = answer.read('results')
  return answer.isOk && has('value') ? list('value', BusinessGroup.fromJson) : undefined
}

/** A kind of business with its kits; none when the service doesn't know it. */
export async function getGroupDetail(id: number) {
  const answer = await get(Environment.urlFavorites, path`/favoritos/listas/grupo/${id}`)
  const { list } = answer.read('results').inner('value', read) ?? read({})
  const [group] = list('group', BusinessGroup.fromJson)
  return answer.isOk && group ? { group, kits: list('lists', BusinessKit.fromJson) } : undefined
}

/** A kit's products by category; none when the service gives no list. */
export async function productsListGroup(kit: number) {
  const answer = await get(Environment.urlFavorites, path`/favoritos/produtos/lista/${kit}`, { query: { agrupar: true } })
  return answer.isOk ? answer.list('results', BuildBusinessListProducts.fromDocument) : undefined
}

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
