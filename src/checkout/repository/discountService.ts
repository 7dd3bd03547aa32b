import { type Answer, del, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'

interface Place {
  zipCode: string
  /** The store where the order is picked up. */
  establishmentId?: number | null
}

const buildPlaceQuery = ({ zipCode, establishmentId }: Place) => ({
  cep: zipCode,
  retiraCD: establishmentId ? true : undefined,
  idEstabelecimento: establishmentId || undefined,
})

const readMessage = (answer: Answer, failure: string) =>
  answer.read().has('results') ? answer.read('results').code('message') : failure

/** What the service says about the code. */
export async function setCoupon(coupon: {
  checkoutId: number
  code: string
  isPickup: boolean
  establishmentId: number | null
  isAlternativeOption: boolean
  zipCode: string
  total: number
  saveOptionZuno: boolean
}) {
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
  return readMessage(answer, 'Falha ao adicionar vale/cupom')
}

export async function removeCoupon(checkoutId: number, place: Place) {
  const answer = await del(Environment.urlCheckout, path`/vale/checkout/${checkoutId}/v2`, undefined, {
    query: buildPlaceQuery(place),
  })
  return readMessage(answer, 'Falha ao remover vale')
}

export async function setPoints(checkoutId: number, utilizarPonto: boolean, place: Place) {
  const answer = await put(
    Environment.urlCheckout,
    '/pedido/pontos/utilizar/v2',
    { checkoutId, utilizarPonto },
    { query: buildPlaceQuery(place) },
  )
  const failure = utilizarPonto ? 'Falha ao aplicar pontos' : 'Falha ao remover pontos'
  return answer.isOk ? readMessage(answer, failure) : failure
}

/** How many numbers of the prize draw a purchase earns. */
export async function getLuckyNumber(total: number) {
  const valorTotal = Number.isInteger(total) ? total.toFixed(1) : total
  const answer = await get(Environment.urlCheckout, '/promocoes/numeros-da-sorte', { query: { valorTotal } })
  return answer.isOk ? answer.read('results').integer('qtdNumerosDaSorte') : 0
}
