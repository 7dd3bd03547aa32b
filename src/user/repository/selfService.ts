import { isRecord } from '#/core/models/read'
import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ServiceNode } from '#/user/models/autoService/ServiceNode'

// Help with an order.

/** The questions below one, or the first ones. */
export function getServiceOptions(order: string, delivery: string | undefined, parent?: string) {
  const below = parent === undefined ? '' : path`/${parent}/filhos`
  const address = `${path`/pedidos/${order}/arvore-de-atendimentos`}${below}`
  return toResult(get(Environment.urlCheckout, address, { query: { idEntrega: delivery } }), answer =>
    answer.list(undefined, ServiceNode.fromJson),
  )
}

/** Where the order goes; null when the service knows no address. */
export const getDeliveryAddress = (order: string) =>
  toResult(
    get(Environment.urlCheckout, path`/pedidos/${order}/endereco-entrega`),
    answer => {
      if (!answer.read().has('results')) return null
      const { code, text } = answer.read('results')
      return {
        zipCode: code('cep'),
        street: text('endereco'),
        number: code('numero'),
        district: text('bairro'),
        city: text('cidade'),
        state: text('estado'),
        complement: text('complemento'),
        additionalInformation: text('informacoesAdicionais'),
      }
    },
    null,
  )

/** Whether the money comes back to the current account, and not to the card. */
export const getPaymentChargeback = (order: string) =>
  toResult(get(Environment.urlCheckout, path`/pedido/${order}/estorno-pagamentos`), answer =>
    isRecord(answer.json) ? answer.read().flag('reembolsoEmContaCorrente') : undefined,
  )

/** The invoice for bookkeepers; none when it can't be had. */
export async function getXML(customer: string, order: string, delivery: string) {
  const headers = { 'Content-Type': 'application/xml' }
  const address = path`/pedido/${order}/entrega/${delivery}/cliente/${customer}/notafiscal-xml`
  const answer = await get(Environment.urlCheckout, address, { headers, timeout: 30_000 }).catch(() => undefined)
  return answer?.isOk ? answer.bytes : undefined
}
