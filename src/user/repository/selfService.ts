import { isRecord } from '#/core/models/read'
import { type Answer, get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ServiceNode } from '#/user/models/autoService/ServiceNode'

// Loads the data of the help pages, where customers answer questions about their problem with an order and can create a ticket.

/** Returns the choices on the help pages of an order. With `parent`, returns the choices that follow after that one. */
export function getHelpOptions(order: string, delivery: string | undefined, parent?: string) {
  const baseAddress = path`/pedidos/${order}/arvore-de-atendimentos`
  const address = parent === undefined ? baseAddress : baseAddress + path`/${parent}/filhos`
  return toResult(get(Environment.urlCheckout, address, { query: { idEntrega: delivery } }), answer =>
    answer.parseWholeList(ServiceNode.fromJson),
  )
}

/** Loads the delivery address of an order. The result's `value` is null if the order has none. */
export function getDeliveryAddress(order: string) {
  const noAddress = null
  return toResult(
    get(Environment.urlCheckout, path`/pedidos/${order}/endereco-entrega`),
    answer => (answer.read().has('results') ? readDeliveryAddress(answer) : noAddress),
    noAddress, // the result if the service answers with "not found" (404)
  )
}

function readDeliveryAddress(answer: Answer) {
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

/** The result's `value` is true if a refund goes to the customer's bank account, false if it goes to the card. */
export const getPaymentChargeback = (order: string) =>
  toResult(get(Environment.urlCheckout, path`/pedido/${order}/estorno-pagamentos`), answer => {
    const isReadable = isRecord(answer.json)
    return isReadable ? answer.read().flag('reembolsoEmContaCorrente') : undefined
  })
