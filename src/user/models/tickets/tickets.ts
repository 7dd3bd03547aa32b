import { read, required } from '#/core/models/read'

// Reads tickets as the service desk sends them. Its codes are texts or numbers, its times are in UTC.

export type TicketRow = ReturnType<typeof parseTicketRow>

/** Reads a ticket in the customer's list. */
export function parseTicketRow(json: unknown) {
  const { code } = read(json)
  return {
    id: required(code('id') || null),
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
    quantity: code('Quantidade'),
    /** The price of all units. Undefined if the price of a unit or the quantity is missing. */
    total: hasTotal ? decimal('ValorDoProduto') * units : undefined,
  }
}

export type TicketFileRow = ReturnType<typeof parseTicketFile>

export function parseTicketFile(json: unknown) {
  const { code } = read(json)
  const fileName = code('fileName')
  return {
    id: required(code('id') || null),
    // the sender may have put folders into the name: "fotos/furadeira.jpg" becomes "furadeira.jpg"
    name: fileName.split(/[\\/]/).at(-1)!,
  }
}

export type TicketMessage = ReturnType<typeof parseTicketMessage>

export function parseTicketMessage(json: unknown) {
  const { code } = read(json)
  return {
    id: code('id'),
    created: code('createdTime'),
    type: code('contactType'),
    /** True if the customer wrote it. */
    isOwn: code('contactType') === '3',
    /** HTML that others have written. Show it with `SafeHtml`. */
    text: code('text'),
    operator: code('operatorName').trim() || 'Atendente',
  }
}
