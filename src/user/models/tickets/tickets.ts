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
  const getName = (record: unknown) => read(record).code('lookupName')
  const customFields = object('customFields', fields => read(fields).object('c', read))
  return {
    status: object('statusWithType', record => read(record).object('status', getName)) ?? '',
    subject: code('subject'),
    updated: code('updatedTime'),
    closed: code('closedTime'),
    queue: object('queue', getName) ?? '',
    /** The order's code. Empty if the ticket isn't about an order. */
    order: customFields?.code('pedido') ?? '',
    /** The code of the refund that the customer has chosen. Empty if there is none. */
    refund: customFields?.object('opcao_cliente', option => read(option).code('id')) ?? '',
  }
}

export type TicketProductRow = ReturnType<typeof parseTicketProduct>

export function parseTicketProduct(json: unknown) {
  const { code, integer, decimal, has } = read(json)
  const quantity = integer('Quantidade', null)
  const hasTotal = has('ValorDoProduto') && quantity !== null
  return {
    productId: integer('CodigoDoProduto'),
    name: code('NomeDoProduto'),
    quantity: code('Quantidade'),
    /** The price of all units. Undefined if the price of a unit or the quantity is missing. */
    total: hasTotal ? decimal('ValorDoProduto') * quantity : undefined,
  }
}

export type TicketFileRow = ReturnType<typeof parseTicketFile>

export function parseTicketFile(json: unknown) {
  const { code } = read(json)
  return {
    id: required(code('id') || null),
    // without the folders that the sender may have put into the name
    name: code('fileName').split(/[\\/]/).at(-1)!,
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
