import { type Answer, del, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { formatDecimal } from '#/core/utils/money'

/** Where the order goes: to a postal code or, if there is an `establishmentId`, to the store where the customer picks it up. */
interface Destination {
  zipCode: string
  establishmentId?: number | null
}

function buildDestinationQuery({ zipCode, establishmentId }: Destination) {
  const isPickup = !!establishmentId
  return isPickup ? { cep: zipCode, retiraCD: true, idEstabelecimento: establishmentId } : { cep: zipCode }
}

/**
 * Returns the service's message, even for a refusal. Empty if it confirms the change without a text. `ifUnreadable` must begin with
 * "Falha": callers take that for a failure.
 */
function readReplyText(answer: Answer, { ifUnreadable }: { ifUnreadable: string }) {
  if (answer.isSuccess && answer.isBodyEmpty) return ''
  return answer.read().has('results') ? answer.read('results').code('message') : ifUnreadable
}

interface CouponRequest {
  checkoutId: number
  code: string
  isPickup: boolean
  establishmentId: number | null
  isAlternativeOption: boolean
  zipCode: string
  total: number
  saveOptionZuno: boolean
}

/** Applies a coupon or a voucher. Returns the service's message. */
export async function setCoupon(coupon: CouponRequest) {
  const answer = await post(Environment.urlCheckout, '/vale', {
    voucherCupom: coupon.code,
    checkoutId: coupon.checkoutId,
    retiraCD: coupon.isPickup,
    idEstabelecimento: coupon.establishmentId,
    opcaoAlternativa: coupon.isAlternativeOption,
    cep: coupon.zipCode,
    canalVenda: 'MOB',
    valorTotalProdutos: coupon.total,
    salvaOpcaoZuno: coupon.saveOptionZuno,
  })
  // only the text of the message tells whether the code was accepted
  return readReplyText(answer, { ifUnreadable: 'Falha ao adicionar vale/cupom' })
}

/** Removes the cart's coupon or voucher. Returns the service's message, or "Falha …" if the answer is unreadable. */
export async function removeCoupon(checkoutId: number, destination: Destination) {
  const query = buildDestinationQuery(destination)
  const answer = await del(Environment.urlCheckout, path`/vale/checkout/${checkoutId}/v2`, { query })
  // don't check the status, because a refusal has a message too, which the customer should see
  return readReplyText(answer, { ifUnreadable: 'Falha ao remover vale' })
}

/** Starts or stops paying with points. Returns the service's message, or "Falha …" if the answer is an error or unreadable. */
export async function setPoints(checkoutId: number, usesPoints: boolean, destination: Destination) {
  const answer = await put(
    Environment.urlCheckout,
    '/pedido/pontos/utilizar/v2',
    { checkoutId, utilizarPonto: usesPoints },
    { query: buildDestinationQuery(destination) },
  )
  // callers recognise a failure by the word "Falha"
  const failureText = usesPoints ? 'Falha ao aplicar pontos' : 'Falha ao remover pontos'
  if (!answer.hasSuccessStatus) return failureText
  return readReplyText(answer, { ifUnreadable: failureText })
}

/** Returns how many lucky numbers for prize draws a purchase with this total earns. */
export async function getLuckyNumber(total: number) {
  const query = { valorTotal: formatDecimal(total) }
  const answer = await get(Environment.urlCheckout, '/promocoes/numeros-da-sorte', { query })
  return answer.isOk ? answer.read('results').integer('qtdNumerosDaSorte') : 0
}
