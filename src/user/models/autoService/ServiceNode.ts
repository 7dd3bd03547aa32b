import { read, required } from '#/core/models/read'
import { ServiceAction } from './ServiceAction'

export type ServiceNode = ReturnType<typeof ServiceNode.fromJson>

/** An option on the help pages of an order. */
export const ServiceNode = {
  fromJson(json: unknown) {
    const { code, text, list, integer } = read(json)
    const [firstInstruction] = list('acoesEspecificas', String)
    return {
      id: code('id'),
      subject: required(text('assunto', null)),
      /** The heading above the list in which this option stands. */
      heading: text('cabecalho'),
      /** What the customer must do before they get a ticket, such as choosing products. Empty if this option has sub-options. */
      actions: list('acoes', ServiceAction.fromJson),
      type: text('tipo'),
      /**
       * A text or HTML that may solve the problem, so that no ticket is needed. The customer reads it before the first step that
       * has only one action.
       */
      information: code('informativo'),
      /** Matters only if there is `information`. True if the `actions` follow this text, false if the help ends with it. */
      canContinueAfterInformation: firstInstruction === 'painel de inconsistencia', // the service's mark for this
      /** This text and `parentSubject` are parts of the ticket's subject. Both may be empty. */
      prefix: text('prefixo'),
      parentSubject: text('descricaoAssuntoPai'),
      ticketHeading: text('assuntoTicket'),
      deskProduct: integer('idProdutoOracle', null),
      deskCategory: integer('idCategoriaOracle', null),
    }
  },
}
