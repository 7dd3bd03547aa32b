import { read, required } from '#/core/models/read'
import { ServiceAction } from './ServiceAction'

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
       * Matters only if there is `information`. If the first instruction is "painel de inconsistencia", the customer continues
       * from there with the `actions`. Otherwise, the information is the last page, and no ticket can be created.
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
