import type { CartProductModel } from '#/core/models/CartProductModel'
import { type Answer, del, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { throwIfRefused } from './throwIfRefused'

type Line = Pick<CartProductModel, 'idProduct' | 'quantity' | 'idWarranty' | 'ppl'>

const buildLineBody = (checkoutId: number, { idProduct, quantity, idWarranty, ppl }: Line) => ({
  checkoutId,
  idSku: idProduct, // the service's name for the product's id
  quantity,
  warrantyId: idWarranty || null, // 0 means that there is no warranty
  ppl, // the code of an exclusive price
})

/** Returns true if the service has changed the cart, and false if it refuses without a reason. Otherwise throws. */
function isAcceptedOrThrow(answer: Answer) {
  if (answer.isFailing) throw createStatusError(answer) // the caller must load the cart again to see whether it was changed
  throwIfRefused(answer) // throws only if the refusal has a reason for the customer, or if the cart is gone
  const isAccepted = answer.isOk // otherwise the service refuses without a reason
  return isAccepted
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
  const answer = await post(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))
  return isAcceptedOrThrow(answer) && hasSuccessMessageOrThrow(answer)
}

/** The service may refuse a product although the answer has the status of a success. Only the message then tells that. */
function hasSuccessMessageOrThrow(answer: Answer) {
  const message = answer.read('results').text('message', null)
  if (message === null) throw createStatusError(answer) // nobody knows whether the product was added
  return message.toUpperCase() === successMessage
}

/** Changes the quantity or the warranty of a product that is in the cart. */
export const updateProductToCart = (checkoutId: number, line: Line) =>
  put(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line)).then(isAcceptedOrThrow)

export const removeProductOfCart = (checkoutId: number, idSku: number) =>
  put(Environment.urlCheckout, '/carrinho/excluirproduto', { checkoutId, idSku }).then(isAcceptedOrThrow)

/** Assigns the cart to a customer or a company. */
export async function updateOrder(checkoutId: number, customerId: number) {
  const answer = await put(Environment.urlCheckout, '/carrinhosessao/cliente', { checkoutId, customerId })
  throwIfRefused(answer) // throws if the service gives a reason, or if the cart is gone
  const isAssigned = answer.isOk // otherwise the service fails, or refuses without a reason
  return isAssigned
}

/** Adds products of a favourite list or a kit to the cart. `kitId` is null for a favourite list. */
export async function addAllProductsCart(checkoutId: number, itemCodes: number[], kitId: number | null, quantities: number[]) {
  const isKit = kitId !== null && quantities.length > 0
  const kitFields = isKit ? { quantidades: quantities, codLista: kitId } : {} // the service knows the quantities of a favourite list
  const body = { checkoutId, codItens: itemCodes, ...kitFields }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas/carrinho', body)
  if (answer.isFailing) throw createStatusError(answer)
  return answer.isOk && answer.read('results').flag('response')
}

/** Returns false if the cart may still have a payment. Never throws. */
export async function deletePaymentFromCheckout(checkoutId: number) {
  try {
    const answer = await del(Environment.urlCheckout, path`/pagamento/checkout/${checkoutId}`)
    const isRemovedOrRefused = !answer.isFailing // the service refuses if the cart has no payment
    return isRemovedOrRefused
  } catch {
    return false
  }
}
