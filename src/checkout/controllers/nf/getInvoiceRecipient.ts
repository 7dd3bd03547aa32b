import type { UserModel } from '#/core/models/UserModel'

/** Returns whom a person's invoices are made out to: the person themselves, unless they have named somebody else. */
export const getInvoiceRecipient = (user: UserModel) => ({
  name: user.nameNF || user.name,
  cpf: user.documentNFPersonalized || user.documentPersonalized,
})
