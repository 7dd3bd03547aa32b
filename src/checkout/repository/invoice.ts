import type { UserNfModel } from '#/checkout/models/UserNfModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getCustomer } from '#/user/repository/customer'
import { readOutcome, saveTouchedFields } from '#/user/repository/outcome'

/** Saves to whom the customer's invoices are made out. */
export const cadNfe = (codCliente: number, changedFields: Partial<UserNfModel>) =>
  saveTouchedFields({
    queue: `invoice data ${codCliente}`,
    // the service replaces the whole record, so load the fields that the customer hasn't changed and send them back
    read: () => getCustomer(codCliente),
    touched: changedFields,
    write: async invoice => {
      const body = {
        codCliente,
        nome: invoice.nameNF,
        ddd: invoice.dddNF,
        telefone: invoice.phoneNF,
        cpf: invoice.documentNF,
        produtorRural: invoice.ruralProducerNF,
        inscricaoEstadual: invoice.ieNF,
      }
      return readOutcome(await put(Environment.urlClient, '/cliente/notafiscal', body))
    },
  })
