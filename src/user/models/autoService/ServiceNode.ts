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
    const action = object('acao', read)
    return {
      description: required(action?.text('descricao')),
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
      /** What the customer must do first to get a ticket, such as choosing products. Empty if further options follow. */
      actions: list('acoes', ServiceAction.fromJson),
      type: text('tipo'),
      /** A text or HTML that the customer reads before the first of the `actions`. */
      information: code('informativo'),
      /**
       * If the first one is "painel de inconsistencia", the `actions` follow after the `information`. Otherwise, the help ends
       * with the `information`.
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
