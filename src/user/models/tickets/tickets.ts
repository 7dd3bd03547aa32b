import { read } from '#/core/models/read'

// The service desk may send any text as a number, such as 123 for "123". `code` reads both and returns a text.

export type TicketRow = ReturnType<typeof parseTicketRow>

export function parseTicketRow(json: unknown) {
  const { requiredCode, code: textOrNumber } = read(json)
  return {
    id: requiredCode('id'),
    number: textOrNumber('referenceNumber'),
    subject: textOrNumber('subject'),
    status: textOrNumber('status'),
    created: textOrNumber('createdTime'),
    updated: textOrNumber('updatedTime'),
    deadline: textOrNumber('initialResponseDueTime'),
  }
}

export type TicketDetail = ReturnType<typeof parseTicketDetail>

export function parseTicketDetail(json: unknown) {
  const { code, object } = read(json)
  const status = object('statusWithType', read)?.object('status', read)
  const queue = object('queue', read)
  // for example `{ customFields: { c: { pedido: 4321, opcao_cliente: { id: 41 } } } }`
  const customFields = object('customFields', read)?.object('c', read)
  const refund = customFields?.object('opcao_cliente', read)
  return {
    status: status?.code('lookupName') ?? '',
    subject: code('subject'),
    updated: code('updatedTime'),
    closed: code('closedTime'),
    queue: queue?.code('lookupName') ?? '',
    /** The order's code. Empty if the ticket isn't about an order. */
    order: customFields?.code('pedido') ?? '',
    /** The code of the kind of refund that the customer has chosen, for example "41" for a voucher. Empty if there is none. */
    refund: refund?.code('id') ?? '',
  }
}

export type TicketProductRow = ReturnType<typeof parseTicketProduct>

export function parseTicketProduct(json: unknown) {
  const { code: textOrNumber, integer, decimal, has } = read(json)
  const units = integer('Quantidade', null)
  const isTotalKnown = has('ValorDoProduto') && units !== null
  return {
    productId: integer('CodigoDoProduto'),
    name: textOrNumber('NomeDoProduto'),
    /** Shown as the service desk has sent it. Empty if it has sent none. */
    quantityText: textOrNumber('Quantidade'),
    /** The price of all units. Undefined if the service desk sends no price or quantity. */
    total: isTotalKnown ? decimal('ValorDoProduto') * units : undefined,
  }
}

export type TicketFileRow = ReturnType<typeof parseTicketAttachment>

export function parseTicketAttachment(json: unknown) {
  const { requiredCode, code: textOrNumber } = read(json)
  return {
    id: requiredCode('id'),
    // the sender may have put folders into the name: "fotos/furadeira.jpg" becomes "furadeira.jpg"
    name: textOrNumber('fileName').split(/[\\/]/).at(-1)!,
  }
}

export type TicketMessage = ReturnType<typeof parseTicketMessage>

export function parseTicketMessage(json: unknown) {
  const { code: textOrNumber } = read(json)
  const type = textOrNumber('contactType')
  return {
    id: textOrNumber('id'),
    created: textOrNumber('createdTime'),
    type,
    isOwn: type === '3', // the customer wrote the message
    /** Untrusted HTML. Show it only with `SafeHtml`. */
    text: textOrNumber('text'),
    operator: textOrNumber('operatorName') || 'Atendente',
  }
}
