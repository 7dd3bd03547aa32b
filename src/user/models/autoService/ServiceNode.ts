import { read, required } from '#/core/models/read'

export interface ServiceAction {
  /** What to do: "confirmar telefone". */
  description: string
  /** What comes after it. */
  followUps: ServiceAction[]
}

export const ServiceAction = {
  fromJson(json: unknown): ServiceAction {
    const { object, list } = read(json)
    return {
      description: required(object('acao', action => read(action).text('descricao')) ?? null),
      followUps: list('acoesFilhas', ServiceAction.fromJson),
    }
  },
}

export type ServiceNode = ReturnType<typeof ServiceNode.fromJson>

/** One of the options that lead a customer to the help they need. */
export const ServiceNode = {
  fromJson(json: unknown) {
    const { code, text, list, integer } = read(json)
    return {
      id: code('id'),
      subject: required(text('assunto', null)),
      /** Of the list that it stands in. */
      heading: text('cabecalho'),
      /** Without any it leads to further options. */
      actions: list('acoes', ServiceAction.fromJson),
      type: text('tipo'),
      /** Text or HTML to read first. */
      information: code('informativo'),
      marks: list('acoesEspecificas', String),
      prefix: text('prefixo'),
      parentSubject: text('descricaoAssuntoPai'),
      ticketSubject: text('assuntoTicket'),
      deskProduct: integer('idProdutoOracle', null),
      deskCategory: integer('idCategoriaOracle', null),
    }
  },
}
