import type { CartProductModel } from '#/core/models/CartProductModel'
import { type Answer, del, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { throwIfRefused } from './throwIfRefused'

/** A product in the cart, with the fields that the service takes. */
type Line = Pick<CartProductModel, 'idProduct' | 'quantity' | 'idWarranty' | 'ppl'>

const toServiceFields = ({ idProduct, quantity, idWarranty, ppl }: Line) => ({
  idSku: idProduct,
  quantity,
  warrantyId: idWarranty || null, // 0 means that there is no warranty
  ppl, // the code of an exclusive price
})

/**
 * Returns whether the service has accepted a change of the cart. Throws if it refuses with a reason for the customer, or if the
 * cart is gone. Also throws if the answer doesn't tell whether the cart was changed: the caller must then load the cart again.
 */
function readIsAccepted(answer: Answer) {
  if (answer.isFailing) throw createStatusError(answer)
  throwIfRefused(answer)
  return answer.isOk
}

const createStatusError = ({ status }: Answer) => new UnknownException(`Status ${status}`)

export async function createCart() {
  const answer = await post(Environment.urlCheckout, '/carrinho/persistir', { website: 'APP-KVO' })
  // `throwIfRefused` would take a 404 for a cart that is gone, but this request only creates the cart
  if (answer.status === 404) throw createStatusError(answer)
  throwIfRefused(answer)
  return answer.read('results').requiredInteger('value')
}

const successMessage = 'OPERAÇÃO REALIZADA COM SUCESSO.'

export async function addProductToCart(checkoutId: number, line: Line) {
  const answer = await post(Environment.urlCheckout, '/carrinho/produto', { checkoutId, ...toServiceFields(line) })
  if (!readIsAccepted(answer)) return false
  const message = answer.read('results').text('message', null)
  if (message === null) throw createStatusError(answer) // the answer doesn't tell whether the product was added
  return message.toUpperCase() === successMessage
}

/** Changes the quantity or the warranty of a product that is in the cart. */
export const updateProductToCart = (checkoutId: number, line: Line) =>
  put(Environment.urlCheckout, '/carrinho/produto', { checkoutId, ...toServiceFields(line) }).then(readIsAccepted)

export const removeProductOfCart = (checkoutId: number, idSku: number) =>
  put(Environment.urlCheckout, '/carrinho/excluirproduto', { checkoutId, idSku }).then(readIsAccepted)

/** Assigns the cart to a customer or a company. Returns false if the service fails or refuses without a reason. */
export async function updateOrder(checkoutId: number, customerId: number) {
  const answer = await put(Environment.urlCheckout, '/carrinhosessao/cliente', { checkoutId, customerId })
  throwIfRefused(answer)
  return answer.isOk
}

/** Adds products of a favourite list or a kit to the cart. `codLista` is the number of the kit, or null for a favourite list. */
export async function addAllProductsCart(checkoutId: number, codItens: number[], codLista: number | null, quantidades: number[]) {
  const isKit = codLista !== null && quantidades.length > 0 // for a favourite list, the service knows the quantities
  const body = isKit ? { checkoutId, codItens, quantidades, codLista } : { checkoutId, codItens }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas/carrinho', body)
  if (answer.isFailing) throw createStatusError(answer)
  return answer.isOk && answer.read('results').flag('response')
}

/** Returns false if the cart may still have a payment. Never throws. */
export async function deletePaymentFromCheckout(checkoutId: number) {
  try {
    const answer = await del(Environment.urlCheckout, path`/pagamento/checkout/${checkoutId}`)
    // the service refuses if the cart has no payment, so a refusal is fine too
    return !answer.isFailing
  } catch {
    return false
  }
}
