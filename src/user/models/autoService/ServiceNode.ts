import { read, required } from '#/core/models/read'

/** A step that follows after an option, usually on the way to a ticket. Some steps are optional. */
export interface ServiceAction {
  /** The name of the step, such as "confirmar telefone". */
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

/** An option that a customer can tap in the help with an order. */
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
      /** If it begins with "painel de inconsistencia", the help continues after the `information`. Otherwise it ends there. */
      specialInstructions: list('acoesEspecificas', String),
      prefix: text('prefixo'),
      parentSubject: text('descricaoAssuntoPai'),
      ticketSubject: text('assuntoTicket'),
      deskProduct: integer('idProdutoOracle', null),
      deskCategory: integer('idCategoriaOracle', null),
    }
  },
}
