import { read } from '#/core/models/read'

// The service desk sends codes as texts or numbers, and times in UTC.

export type TicketRow = ReturnType<typeof parseTicketRow>

export function parseTicketRow(json: unknown) {
  const { requiredCode, code } = read(json)
  return {
    id: requiredCode('id'),
    number: code('referenceNumber'),
    subject: code('subject'),
    status: code('status'),
    created: code('createdTime'),
    updated: code('updatedTime'),
    deadline: code('initialResponseDueTime'),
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
    /** The code of the refund that the customer has chosen. Empty if there is none. */
    refund: refund?.code('id') ?? '',
  }
}

export type TicketProductRow = ReturnType<typeof parseTicketProduct>

export function parseTicketProduct(json: unknown) {
  const { code, integer, decimal, has } = read(json)
  const units = integer('Quantidade', null)
  const hasTotal = has('ValorDoProduto') && units !== null
  return {
    productId: integer('CodigoDoProduto'),
    name: code('NomeDoProduto'),
    /** Shown as the service desk has sent it. Empty if it has sent none. */
    quantityText: code('Quantidade'),
    /** The price of all units. Undefined if the service desk sends no price or quantity. */
    total: hasTotal ? decimal('ValorDoProduto') * units : undefined,
  }
}

export type TicketFileRow = ReturnType<typeof parseTicketAttachment>

export function parseTicketAttachment(json: unknown) {
  const { requiredCode, code } = read(json)
  return {
    id: requiredCode('id'),
    // the sender may have put folders into the name: "fotos/furadeira.jpg" becomes "furadeira.jpg"
    name: code('fileName').split(/[\\/]/).at(-1)!,
  }
}

export type TicketMessage = ReturnType<typeof parseTicketMessage>

export function parseTicketMessage(json: unknown) {
  // `code` reads texts too: the service desk may send a text of digits as a number
  const { code } = read(json)
  return {
    id: code('id'),
    created: code('createdTime'),
    type: code('contactType'),
    /** True if the customer wrote the message. */
    isOwn: code('contactType') === '3',
    /** HTML that others have written. Show it with `SafeHtml`. */
    text: code('text'),
    operator: code('operatorName').trim() || 'Atendente',
  }
}
