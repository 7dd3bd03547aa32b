import type { CartProductModel } from '#/core/models/CartProductModel'
import { type Answer, del, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { throwIfRefused } from './throwIfRefused'

/** A product in the cart, with the fields that the service takes. */
type Line = Pick<CartProductModel, 'idProduct' | 'quantity' | 'idWarranty' | 'ppl'>

const buildLineBody = (checkoutId: number, { idProduct, quantity, idWarranty, ppl }: Line) => ({
  checkoutId,
  idSku: idProduct,
  quantity,
  warrantyId: idWarranty || null, // 0 means that there is no warranty
  ppl,
})

/** Also throws if the answer doesn't tell whether the cart was changed. The caller must then load the cart again. */
function throwIfRefusedOrUnclear(answer: Answer) {
  if (answer.isUnclear) throw createStatusError(answer)
  throwIfRefused(answer)
}

const createStatusError = ({ status }: Answer) => new UnknownException(`Status ${status}`)

export async function createCart() {
  const answer = await post(Environment.urlCheckout, '/carrinho/persistir', { website: 'APP-KVO' })
  // `throwIfRefused` would say that the cart is gone, but this request only creates it
  if (answer.status === 404) throw createStatusError(answer)
  throwIfRefused(answer)
  return answer.read('results').requiredInteger('value')
}

const successMessage = 'OPERAÇÃO REALIZADA COM SUCESSO.'

// The next three functions return false if the service refuses without giving a reason.

export async function addProductToCart(checkoutId: number, line: Line) {
  const answer = await post(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))
  throwIfRefusedOrUnclear(answer)
  if (!answer.isOk) return false
  const message = answer.read('results').text('message', null)
  if (message === null) throw createStatusError(answer) // the answer doesn't tell whether the product was added
  return message.toUpperCase() === successMessage
}

/** Changes the quantity or the warranty of a product that is in the cart. */
export async function updateProductToCart(checkoutId: number, line: Line) {
  const answer = await put(Environment.urlCheckout, '/carrinho/produto', buildLineBody(checkoutId, line))
  throwIfRefusedOrUnclear(answer)
  return answer.isOk
}

export async function removeProductOfCart(checkoutId: number, idSku: number) {
  const answer = await put(Environment.urlCheckout, '/carrinho/excluirproduto', { checkoutId, idSku })
  throwIfRefusedOrUnclear(answer)
  return answer.isOk
}

/** Assigns the cart to a customer or a company. */
export async function updateOrder(checkoutId: number, customerId: number) {
  const answer = await put(Environment.urlCheckout, '/carrinhosessao/cliente', { checkoutId, customerId })
  throwIfRefused(answer)
  return answer.isOk
}

/** Adds the products of a favourite list or of a kit. Only a kit needs its number in `codLista`. */
export async function addAllProductsCart(checkoutId: number, codItens: number[], codLista: number | null, quantidades: number[]) {
  const isKit = codLista !== null && quantidades.length > 0 // a favourite list contains the quantities itself
  const body = isKit ? { checkoutId, codItens, quantidades, codLista } : { checkoutId, codItens }
  const answer = await post(Environment.urlFavorites, '/favoritos/listas/carrinho', body)
  if (answer.isUnclear) throw createStatusError(answer)
  return answer.isOk && answer.read('results').flag('response')
}

/** Returns false if the cart may still have a payment. Never throws. */
export async function deletePaymentFromCheckout(checkoutId: number) {
  try {
    const answer = await del(Environment.urlCheckout, path`/pagamento/checkout/${checkoutId}`)
    return !answer.isUnclear // a clear refusal means that there is no payment
  } catch {
    return false
  }
}
