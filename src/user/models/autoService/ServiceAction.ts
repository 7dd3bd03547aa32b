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
