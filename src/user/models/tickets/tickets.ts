import { read, required } from '#/core/models/read'

// What the customer-service desk tells of tickets: codes come as texts or numbers, times in universal time.

export type TicketRow = ReturnType<typeof ticketRow>

/** A ticket in the customer's list. */
export function ticketRow(json: unknown) {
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

export type TicketDetail = ReturnType<typeof ticketDetail>

export function ticketDetail(json: unknown) {
  const { code, inner } = read(json)
  const name = (record: unknown) => read(record).code('lookupName')
  const own = inner('customFields', fields => read(fields).inner('c', read))
  return {
    status: inner('statusWithType', each => read(each).inner('status', name)) ?? '',
    subject: code('subject'),
    updated: code('updatedTime'),
    closed: code('closedTime'),
    queue: inner('queue', name) ?? '',
    /** Empty when the ticket is about no order. */
    order: own?.code('pedido') ?? '',
    /** The code of what the customer wants back, if the ticket is about that. */
    refund: own?.inner('opcao_cliente', option => read(option).code('id')) ?? '',
  }
}

export type TicketProductRow = ReturnType<typeof ticketProductRow>

export function ticketProductRow(json: unknown) {
  const { code, integer, decimal, has } = read(json)
  return {
    productId: integer('CodigoDoProduto'),
    name: code('NomeDoProduto'),
    quantity: code('Quantidade'),
    /** Of all units; none when it can't be worked out. */
    total:
      has('ValorDoProduto') && integer('Quantidade', null) !== null
        ? decimal('ValorDoProduto') * integer('Quantidade')
        : undefined,
  }
}

export type TicketFileRow = ReturnType<typeof ticketFileRow>

export function ticketFileRow(json: unknown) {
  const { code } = read(json)
  return {
    id: required(code('id') || null),
    // the name comes from whoever sent the file: a folder in it leads nowhere
    name: code('fileName').split(/[\\/]/).at(-1)!,
  }
}

export type TicketMessage = ReturnType<typeof ticketMessage>

export function ticketMessage(json: unknown) {
  const { code } = read(json)
  return {
    id: code('id'),
    created: code('createdTime'),
    type: code('contactType'),
    isOwn: code('contactType') === '3',
    /** HTML that others wrote. */
    text: code('text'),
    operator: code('operatorName').trim() || 'Atendente',
  }
}
