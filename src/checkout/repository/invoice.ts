import type { UserNfModel } from '#/checkout/models/UserNfModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getCustomer } from '#/user/repository/customer'
import { readOutcome, updateWholeRecord } from '#/user/repository/outcome'

/** Saves the recipient of the customer's invoices. `touched` contains only the changed fields. */
export const cadNfe = (codCliente: number, touched: Partial<UserNfModel>) =>
  updateWholeRecord({
    queue: `invoice data ${codCliente}`,
    read: () => getCustomer(codCliente),
    touched,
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
