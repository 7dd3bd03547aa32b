import type { CartProductModel } from '#/core/models/CartProductModel'
import { type Answer, del, path, post, put, Refused } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { readMessageForCustomer, throwIfRefusedWithReason } from './throwIfRefusedWithReason'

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
  throwIfRefusedWithReason(answer)
  // A gateway also sends a 404 while the service is down. After an error, load the cart to see whether it was changed.
  if (answer.isFailing || answer.status === 404) throw createStatusError(answer)
  const reason = readMessageForCustomer(answer)
  // The service may also refuse with the status of a success.
  if (answer.hasRefusalInBody && reason) throw new Refused(reason)
  return answer.isSuccess
}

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

/**
 * True if the service has changed the cart, false if it refuses without a reason. Undefined if it says neither yes nor no: then load
 * the cart, because it may have the change, or may be lost.
 */
type ChangeResult = boolean | undefined

export async function addProductToCart(checkoutId: number, line: Line): Promise<ChangeResult> {
  const answer = await post(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))
  if (!isChangeAcceptedOrThrow(answer)) return false // refused without a reason
  // the service may refuse a product although the answer has the status of a success, and only the message tells that
  const message = answer.read('results').text('message', null)
  if (message === null) return undefined
  if (message && !hasSuccessMessage(answer)) throw new Refused(message)
  return !!message
}

const putLine = (checkoutId: number, line: Line) =>
  put(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))

/** Changes the quantity or the warranty of a product that is in the cart. */
export const updateProductToCart = (checkoutId: number, line: Line) => putLine(checkoutId, line).then(readChangeResult)

/**
 * Sends a line of the cart again, unchanged. `isAccepted` is what `updateProductToCart` returns. `reply` consists of that and of the
 * answer's status and text, so that the answers for two carts can be compared.
 */
export async function resendLine(checkoutId: number, line: Line) {
  const answer = await putLine(checkoutId, line)
  const isAccepted = readChangeResult(answer)
  // Data, such as the whole cart, differs from cart to cart. So take only the message, without digits, which may be the cart's number.
  const hasData = typeof answer.json === 'object' && !answer.isBodyEmpty
  const text = hasData ? `message: ${readMessageForCustomer(answer)}` : answer.text
  return { isAccepted, reply: `${answer.status} ${isAccepted} ${text.replace(/\d/g, '')}` }
}

export const removeProductOfCart = (checkoutId: number, idSku: number) =>
  put(Environment.urlCheckout, '/carrinho/excluirproduto', { checkoutId, idSku }).then(readChangeResult)

function readChangeResult(answer: Answer): ChangeResult {
  if (!isChangeAcceptedOrThrow(answer)) return false
  const isConfirmed = answer.read('results').flag('response') || hasSuccessMessage(answer)
  return isConfirmed || undefined
}

/** Assigns the cart to a customer or a company. */
export async function updateOrder(checkoutId: number, customerId: number) {
  const answer = await put(Environment.urlCheckout, '/carrinhosessao/cliente', { checkoutId, customerId })
  throwIfRefusedWithReason(answer)
  return answer.isSuccess // false also if the service fails
}

/** Adds products of a favourite list or a kit to the cart. `kitId` is null for a favourite list. */
export async function addAllProductsCart(
  checkoutId: number,
  itemCodes: number[],
  kitId: number | null,
  quantities: number[],
): Promise<ChangeResult> {
  const isKit = kitId !== null && quantities.length > 0
  const kitFields = isKit ? { quantidades: quantities, codLista: kitId } : {} // the service has the quantities of a list
  const body = { checkoutId, codItens: itemCodes, ...kitFields }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas/carrinho', body)
  if (!isChangeAcceptedOrThrow(answer)) return false
  return answer.read('results').flag('response') || undefined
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
