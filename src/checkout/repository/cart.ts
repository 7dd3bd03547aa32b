import type { CartProductModel } from '#/core/models/CartProductModel'
import { required } from '#/core/models/read'
import { type Answer, del, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { throwIfRefused } from './throwIfRefused'

/** The fields of a cart line that the service takes. */
type Line = Pick<CartProductModel, 'idProduct' | 'quantity' | 'idWarranty' | 'ppl'>

const buildLineBody = (checkoutId: number, { idProduct, quantity, idWarranty, ppl }: Line) => ({
  checkoutId,
  idSku: idProduct,
  quantity,
  warrantyId: idWarranty || null,
  ppl,
})

/**
 * Throws `Refused` if the service refuses a change with a message for the customer. Also throws if the service says neither yes nor
 * no: the caller then has to load the cart to see whether it has changed.
 */
function throwIfRefusedOrUnclear(answer: Answer) {
  if (answer.isUnclear) throw new UnknownException(`Status ${answer.status}`)
  return throwIfRefused(answer)
}

/** Creates an empty cart and returns its number. */
export async function createCart() {
  const answer = await post(Environment.urlCheckout, '/carrinho/persistir', { website: 'APP-KVO' })
  // `throwIfRefused` takes a 404 for a missing cart, but this request names no cart
  if (answer.status === 404) throw new UnknownException(`Status ${answer.status}`)
  return required(throwIfRefused(answer).read('results').integer('value', null))
}

export async function addProductToCart(checkoutId: number, line: Line) {
  const answer = throwIfRefusedOrUnclear(
    await post(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line)),
  )
  if (!answer.isOk) return false
  const message = answer.read('results').text('message', null)
  if (message === null) throw new UnknownException(`Status ${answer.status}`)
  return message.toUpperCase() === 'OPERAÇÃO REALIZADA COM SUCESSO.'
}

export async function updateProductToCart(checkoutId: number, line: Line) {
  return throwIfRefusedOrUnclear(await put(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))).isOk
}

export async function removeProductOfCart(checkoutId: number, idSku: number) {
  return throwIfRefusedOrUnclear(await put(Environment.urlCheckout, '/carrinho/excluirproduto', { checkoutId, idSku })).isOk
}

/** Assigns the cart to a customer or a company. Returns whether the service did so. */
export async function updateOrder(checkoutId: number, customerId: number) {
  return throwIfRefused(await put(Environment.urlCheckout, '/carrinhosessao/cliente', { checkoutId, customerId })).isOk
}

/** Adds a favourite list or, with its number in `codLista`, a kit. Returns whether the service did so. Throws if it fails. */
export async function addAllProductsCart(checkoutId: number, codItens: number[], codLista: number | null, quantidades: number[]) {
  const isKit = codLista !== null && quantidades.length > 0
  const body = isKit ? { checkoutId, codItens, quantidades, codLista } : { checkoutId, codItens }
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
