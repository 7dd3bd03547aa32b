import { read, required } from '#/core/models/read'

/** What the customer has to do after choosing an option on the help pages, usually on the way to a ticket. */
export interface ServiceAction {
  /** For example "confirmar telefone". */
  description: string
  followUps: ServiceAction[]
}

export const ServiceAction = {
  fromJson(json: unknown): ServiceAction {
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
      /** The first steps towards a ticket. If there are none, the option leads to further options. */
      actions: list('acoes', ServiceAction.fromJson),
      type: text('tipo'),
      /** A text or HTML that the customer reads first. */
      information: code('informativo'),
      /** If the first one is "painel de inconsistencia", the customer can continue after reading the `information`. */
      specialInstructions: list('acoesEspecificas', String),
      prefix: text('prefixo'),
      parentSubject: text('descricaoAssuntoPai'),
      ticketSubject: text('assuntoTicket'),
      deskProduct: integer('idProdutoOracle', null),
      deskCategory: integer('idCategoriaOracle', null),
    }
  },
}
