import { isRecord, read } from '#/core/models/read'
import { type Answer, get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ServiceNode } from '#/user/models/autoService/ServiceNode'

// Help with an order: each call gives none when it gets no answer, or one that is of no use.

/** The questions below one, or the first ones. */
export async function getServiceOptions(order: string, delivery: string | undefined, parent?: string) {
  const below = parent === undefined ? '' : path`/${parent}/filhos`
  const answer = await ask(`${path`/pedidos/${order}/arvore-de-atendimentos`}${below}`, { query: { idEntrega: delivery } })
  return answer?.list(undefined, ServiceNode.fromJson)
}

/** Where the order goes. */
export async function getDeliveryAddress(order: string) {
  const answer = await ask(path`/pedidos/${order}/endereco-entrega`)
  if (!answer?.read().has('results')) return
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
}

/** Whether the money comes back to the current account, and not to the card. */
export async function getPaymentChargeback(order: string) {
  const answer = await ask(path`/pedido/${order}/estorno-pagamentos`)
  return isRecord(answer?.json) ? read(answer.json).flag('reembolsoEmContaCorrente') : undefined
}

/** The invoice for bookkeepers. */
export async function getXML(customer: string, order: string, delivery: string) {
  const headers = { 'Content-Type': 'application/xml' }
  const address = path`/pedido/${order}/entrega/${delivery}/cliente/${customer}/notafiscal-xml`
  return (await ask(address, { headers, timeout: 30_000 }))?.bytes
}

async function ask(address: string, options?: Parameters<typeof get>[2]): Promise<Answer | undefined> {
  const answer = await get(Environment.urlCheckout, address, options).catch(() => undefined)
  return answer?.isOk ? answer : undefined
}
