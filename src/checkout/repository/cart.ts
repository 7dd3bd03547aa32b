import type { CartProductModel } from '#/core/models/CartProductModel'
import { required } from '#/core/models/read'
import { type Answer, del, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { throwIfRefused } from './throwIfRefused'

/** What a line of the cart consists of for the service. */
type Line = Pick<CartProductModel, 'idProduct' | 'quantity' | 'idWarranty' | 'ppl'>

const buildLineBody = (checkoutId: number, { idProduct, quantity, idWarranty, ppl }: Line) => ({
  checkoutId,
  idSku: idProduct,
  quantity,
  warrantyId: idWarranty || null,
  ppl,
})

/** Where the service says neither yes nor no, only a look at the cart tells. */
function throwIfUnclear(answer: Answer) {
  if (answer.isUnclear) throw new UnknownException(`Status ${answer.status}`)
  return throwIfRefused(answer)
}

/** The new cart's number. */
export async function createCart() {
  const answer = await post(Environment.urlCheckout, '/carrinho/persistir', { website: 'APP-KVO' })
  // no cart was asked for that could be gone
  if (answer.status === 404) throw new UnknownException(`Status ${answer.status}`)
  return required(throwIfRefused(answer).read('results').integer('value', null))
}

export async function addProductToCart(checkoutId: number, line: Line) {
  const answer = throwIfUnclear(await post(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line)))
  const message = answer.read('results').text('message', null)
  if (answer.isOk && message === null) throw new UnknownException(`Status ${answer.status}`)
  return answer.isOk && message?.toUpperCase() === 'OPERAÇÃO REALIZADA COM SUCESSO.'
}

export async function updateProductToCart(checkoutId: number, line: Line) {
  return throwIfUnclear(await put(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))).isOk
}

export async function removeProductOfCart(checkoutId: number, idSku: number) {
  return throwIfUnclear(await put(Environment.urlCheckout, '/carrinho/excluirproduto', { checkoutId, idSku })).isOk
}

/** Binds the cart to the signed-in customer. */
export async function updateOrder(checkoutId: number, customerId: number) {
  return throwIfRefused(await put(Environment.urlCheckout, '/carrinhosessao/cliente', { checkoutId, customerId })).isOk
}

/** Puts a whole favourite list or kit into the cart; whether the service did. */
export async function addAllProductsCart(checkoutId: number, codItens: number[], codLista: number | null, quantidades: number[]) {
  const body =
    codLista !== null && quantidades.length ? { checkoutId, codItens, quantidades, codLista } : { checkoutId, codItens }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas/carrinho', body)
  if (answer.isUnclear) throw new UnknownException(`Status ${answer.status}`)
  return answer.isOk && answer.read('results').flag('response')
}

/** Removes a payment that was sent for the cart. Returns false if it may still be there. It never throws. */
export async function deletePaymentFromCheckout(checkoutId: number) {
  return del(Environment.urlCheckout, path`/pagamento/checkout/${checkoutId}`).then(
    answer => !answer.isUnclear,
    () => false,
  )
}
