import { isRecord } from '#/core/models/read'
import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ServiceNode } from '#/user/models/autoService/ServiceNode'

// The help with an order. Its questions lead the customer to a ticket.

/** Returns the options below the `parent`, or the first ones if there is none. */
export function getServiceOptions(order: string, delivery: string | undefined, parent?: string) {
  const below = parent === undefined ? '' : path`/${parent}/filhos`
  const address = `${path`/pedidos/${order}/arvore-de-atendimentos`}${below}`
  return toResult(get(Environment.urlCheckout, address, { query: { idEntrega: delivery } }), answer =>
    answer.parseList(undefined, ServiceNode.fromJson),
  )
}

/** Returns the order's delivery address. The value is null if the service knows none. */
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

/** The value is true if a refund goes to the customer's bank account, false if it goes to the card. */
export const getPaymentChargeback = (order: string) =>
  toResult(get(Environment.urlCheckout, path`/pedido/${order}/estorno-pagamentos`), answer =>
    isRecord(answer.json) ? answer.read().flag('reembolsoEmContaCorrente') : undefined,
  )

/** Returns the invoice of a delivery as an XML file, which accountants need. Undefined if it can't be loaded. */
export async function getXML(customer: string, order: string, delivery: string) {
  const headers = { 'Content-Type': 'application/xml' }
  const address = path`/pedido/${order}/entrega/${delivery}/cliente/${customer}/notafiscal-xml`
  const answer = await get(Environment.urlCheckout, address, { headers, timeout: 30_000 }).catch(() => undefined)
  return answer?.isOk ? answer.bytes : undefined
}
