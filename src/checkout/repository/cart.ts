import type { CartProductModel } from '#/core/models/CartProductModel'
import { type Answer, del, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { throwIfRefused } from './throwIfRefused'

type Line = Pick<CartProductModel, 'idProduct' | 'quantity' | 'idWarranty' | 'ppl'>

const toLineForService = ({ idProduct, quantity, idWarranty, ppl }: Line) => ({
  idSku: idProduct,
  quantity,
  warrantyId: idWarranty || null, // 0 means that there is no warranty
  ppl, // the code of an exclusive price
})

/** Returns true if the service has changed the cart, and false if it refuses without a reason. Otherwise throws. */
function isAcceptedOrThrow(answer: Answer) {
  if (answer.isFailing) throw createStatusError(answer) // the caller must load the cart again to see whether it was changed
  throwIfRefused(answer) // throws only if the refusal has a reason for the customer, or if the cart is gone
  return answer.isOk // false: refused without a reason
}

const createStatusError = ({ status }: Answer) => new UnknownException(`Status ${status}`)

export async function createCart() {
  const answer = await post(Environment.urlCheckout, '/carrinho/persistir', { website: 'APP-KVO' })
  // `throwIfRefused` would report a 404 as "the cart is gone", but there is no cart yet
  if (answer.status === 404) throw createStatusError(answer)
  throwIfRefused(answer)
  const cartId = answer.read('results').requiredInteger('value')
  return cartId
}

const successMessage = 'OPERAÇÃO REALIZADA COM SUCESSO.'

export async function addProductToCart(checkoutId: number, line: Line) {
  const answer = await post(Environment.urlCheckout, '/carrinho/produto', { checkoutId, ...toLineForService(line) })
  if (!isAcceptedOrThrow(answer)) return false // the service refuses without a reason
  const message = answer.read('results').text('message', null)
  if (message === null) throw createStatusError(answer) // the answer doesn't tell whether the product was added
  return message.toUpperCase() === successMessage // any other message is a refusal
}

/** Changes the quantity or the warranty of a product that is in the cart. */
export const updateProductToCart = (checkoutId: number, line: Line) =>
  put(Environment.urlCheckout, '/carrinho/produto', { checkoutId, ...toLineForService(line) }).then(isAcceptedOrThrow)

export const removeProductOfCart = (checkoutId: number, idSku: number) =>
  put(Environment.urlCheckout, '/carrinho/excluirproduto', { checkoutId, idSku }).then(isAcceptedOrThrow)

/** Assigns the cart to a customer or a company. */
export async function updateOrder(checkoutId: number, customerId: number) {
  const answer = await put(Environment.urlCheckout, '/carrinhosessao/cliente', { checkoutId, customerId })
  throwIfRefused(answer) // throws if the service gives a reason, or if the cart is gone
  return answer.isOk // false if the service fails, or refuses without a reason
}

/** Adds products of a favourite list or a kit to the cart. `codLista` is the number of the kit, or null for a favourite list. */
export async function addAllProductsCart(checkoutId: number, codItens: number[], codLista: number | null, quantidades: number[]) {
  // only a kit needs `codLista` (its number) and the quantities: the service knows those of a favourite list
  const isKit = codLista !== null && quantidades.length > 0
  const body = isKit ? { checkoutId, codItens, quantidades, codLista } : { checkoutId, codItens }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas/carrinho', body)
  if (answer.isFailing) throw createStatusError(answer)
  return answer.isOk && answer.read('results').flag('response')
}

/** Returns false if the cart may still have a payment. Never throws. */
export async function deletePaymentFromCheckout(checkoutId: number) {
  try {
    const answer = await del(Environment.urlCheckout, path`/pagamento/checkout/${checkoutId}`)
    // a refusal means that the cart had no payment, so it is as good as a success
    const isPaymentGone = !answer.isFailing
    return isPaymentGone
  } catch {
    return false
  }
}
