import { read, required } from '#/core/models/read'

// What the customer-service desk tells of tickets: codes come as texts or numbers, times in universal time.

export type TicketRow = ReturnType<typeof parseTicketRow>

/** A ticket in the customer's list. */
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
  const name = (record: unknown) => read(record).code('lookupName')
  const own = object('customFields', fields => read(fields).object('c', read))
  return {
    status: object('statusWithType', each => read(each).object('status', name)) ?? '',
    subject: code('subject'),
    updated: code('updatedTime'),
    closed: code('closedTime'),
    queue: object('queue', name) ?? '',
    /** Empty when the ticket is about no order. */
    order: own?.code('pedido') ?? '',
    /** The code of what the customer wants back, if the ticket is about that. */
    refund: own?.object('opcao_cliente', option => read(option).code('id')) ?? '',
  }
}

export type TicketProductRow = ReturnType<typeof parseTicketProduct>

export function parseTicketProduct(json: unknown) {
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

export type TicketFileRow = ReturnType<typeof parseTicketFile>

export function parseTicketFile(json: unknown) {
  const { code } = read(json)
  return {
    id: required(code('id') || null),
    // the name comes from whoever sent the file: a folder in it leads nowhere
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
    isOwn: code('contactType') === '3',
    /** HTML that others wrote. */
    text: code('text'),
    operator: code('operatorName').trim() || 'Atendente',
  }
}
