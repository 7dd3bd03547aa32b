import type { UserNfModel } from '#/checkout/models/UserNfModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { getCustomer } from '#/user/repository/customer'
import { amended, outcomeOf } from '#/user/repository/outcome'

/** Saves whom invoices are made out to. */
export const cadNfe = (codCliente: number, touched: Partial<UserNfModel>) =>
  amended({
    of: `invoice data ${codCliente}`,
    read: () => getCustomer(codCliente),
    touched,
    write: async ({ nameNF: nome, dddNF: ddd, phoneNF: telefone, documentNF: cpf, ruralProducerNF, ieNF }) => {
      const body = { codCliente, nome, ddd, telefone, cpf, produtorRural: ruralProducerNF, inscricaoEstadual: ieNF }
      return outcomeOf(await put(Environment.urlClient, '/cliente/notafiscal', body))
    },
  })
