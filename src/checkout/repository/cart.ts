import type { CartProductModel } from '#/core/models/CartProductModel'
import { type Answer, del, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { throwIfRefusedWithReason } from './throwIfRefusedWithReason'

type Line = Pick<CartProductModel, 'idProduct' | 'quantity' | 'idWarranty' | 'ppl'>

const buildLineBody = (checkoutId: number, { idProduct, quantity, idWarranty, ppl }: Line) => ({
  checkoutId,
  idSku: idProduct, // the service's name for the product's id
  quantity,
  warrantyId: idWarranty || null, // 0 means that there is no warranty
  ppl, // the code of an exclusive price
})

/** Returns true if the service has accepted a change of the cart, and false if it refuses without a reason. Otherwise throws. */
function isChangeAcceptedOrThrow(answer: Answer) {
  if (answer.isFailing) throw createStatusError(answer) // the caller must load the cart again to see whether it was changed
  throwIfRefusedWithReason(answer)
  return isAccepted(answer)
}

const isAccepted = (answer: Answer) => answer.isOk && !answer.hasRefusalInBody

const createStatusError = ({ status }: Answer) => new UnknownException(`Status ${status}`)

export async function createCart() {
  const answer = await post(Environment.urlCheckout, '/carrinho/persistir', { website: 'APP-KVO' })
  // `throwIfRefusedWithReason` would report a 404 as "the cart is gone", but there is no cart yet
  if (answer.status === 404) throw createStatusError(answer)
  throwIfRefusedWithReason(answer)
  const cartId = answer.read('results').requiredInteger('value')
  return cartId
}

const hasSuccessMessage = (answer: Answer) =>
  answer.read('results').text('message').toUpperCase() === 'OPERAÇÃO REALIZADA COM SUCESSO.'

export async function addProductToCart(checkoutId: number, line: Line) {
  const answer = await post(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))
  if (!isChangeAcceptedOrThrow(answer)) return false // refused without a reason
  // the service may refuse a product although the answer has the status of a success, and only the message tells that
  const hasMessage = answer.read('results').text('message', null) !== null
  if (!hasMessage) throw createStatusError(answer) // the answer doesn't tell whether the product was added
  return hasSuccessMessage(answer)
}

const putLine = (checkoutId: number, line: Line) =>
  put(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))

/** Changes the quantity or the warranty of a product that is in the cart. */
export const updateProductToCart = (checkoutId: number, line: Line) => putLine(checkoutId, line).then(isChangeAcceptedOrThrow)

/** Like `updateProductToCart`, but throws if the answer doesn't confirm the change, because a cart that is lost may answer so. */
export async function updateProductOrThrowIfUnclear(checkoutId: number, line: Line) {
  const answer = await putLine(checkoutId, line)
  const isUpdated = isChangeAcceptedOrThrow(answer)
  const isConfirmed = answer.read('results').flag('response') || hasSuccessMessage(answer)
  if (isUpdated && !isConfirmed) throw createStatusError(answer)
  return isUpdated
}

export const removeProductOfCart = (checkoutId: number, idSku: number) =>
  put(Environment.urlCheckout, '/carrinho/excluirproduto', { checkoutId, idSku }).then(isChangeAcceptedOrThrow)

/** Assigns the cart to a customer or a company. */
export async function updateOrder(checkoutId: number, customerId: number) {
  const answer = await put(Environment.urlCheckout, '/carrinhosessao/cliente', { checkoutId, customerId })
  throwIfRefusedWithReason(answer)
  return isAccepted(answer) // false also if the service fails
}

/** Adds products of a favourite list or a kit to the cart. `kitId` is null for a favourite list. */
export async function addAllProductsCart(checkoutId: number, itemCodes: number[], kitId: number | null, quantities: number[]) {
  const isKit = kitId !== null && quantities.length > 0
  const kitFields = isKit ? { quantidades: quantities, codLista: kitId } : {} // the service has the quantities of a list
  const body = { checkoutId, codItens: itemCodes, ...kitFields }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas/carrinho', body)
  if (answer.isFailing) throw createStatusError(answer)
  return answer.isOk && answer.read('results').flag('response')
}

/** Returns false if the cart may still have a payment. Never throws. */
export async function deletePaymentFromCheckout(checkoutId: number) {
  try {
    const answer = await del(Environment.urlCheckout, path`/pagamento/checkout/${checkoutId}`)
    return !answer.isFailing // true also after a refusal, because the service refuses if the cart has no payment
  } catch {
    return false
  }
}
