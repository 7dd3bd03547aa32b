import { read, required } from '#/core/models/read'

/** What the customer has to do after choosing an option on the help pages, usually before a ticket can be created. */
export interface ServiceAction {
  /** For example "confirmar telefone". */
  description: string
  followUps: ServiceAction[]
}

export const ServiceAction = {
  fromJson(json: unknown): ServiceAction {
    // for example `{ acao: { descricao: 'confirmar telefone' }, acoesFilhas: […] }`
    const { object, list } = read(json)
    const description = object('acao', action => read(action).text('descricao'))
    return {
      description: required(description),
      followUps: list('acoesFilhas', ServiceAction.fromJson),
    }
  },
}

export type ServiceNode = ReturnType<typeof ServiceNode.fromJson>

/** An option on the help pages of an order. */
export const ServiceNode = {
  fromJson(json: unknown) {
    const { code, text, list, integer } = read(json)
    return {
      id: code('id'),
      subject: required(text('assunto', null)),
      /** The heading above the list in which this option stands. */
      heading: text('cabecalho'),
      /** The steps to a ticket, such as choosing products. Empty if the customer must first choose a more exact problem. */
      actions: list('acoes', ServiceAction.fromJson),
      type: text('tipo'),
      /** A text or HTML that the customer reads before the first of the `actions`. */
      information: code('informativo'),
      /**
       * If the first instruction is "painel de inconsistencia", the customer continues with the `actions` after reading the
       * `information`. Otherwise, the help ends there.
       */
      specialInstructions: list('acoesEspecificas', String),
      /** This text and `parentSubject` are parts of the ticket's subject. Both may be empty. */
      prefix: text('prefixo'),
      parentSubject: text('descricaoAssuntoPai'),
      ticketSubject: text('assuntoTicket'),
      deskProduct: integer('idProdutoOracle', null),
      deskCategory: integer('idCategoriaOracle', null),
    }
  },
}
