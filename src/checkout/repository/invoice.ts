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
    write: updatedRecord => sendInvoiceData(codCliente, updatedRecord),
  })

async function sendInvoiceData(codCliente: number, data: UserNfModel) {
  const body = {
    codCliente,
    nome: data.nameNF,
    ddd: data.dddNF,
    telefone: data.phoneNF,
    cpf: data.documentNF,
    produtorRural: data.ruralProducerNF,
    inscricaoEstadual: data.ieNF,
  }
  return readOutcome(await put(Environment.urlClient, '/cliente/notafiscal', body))
}
