import type { UserModel } from '#/core/models/UserModel'

/** Returns to whom a person's invoices are made out: to themselves, unless they have entered somebody else. */
export const getInvoiceRecipient = (user: UserModel) => ({
  name: user.nameNF || user.name,
  cpf: user.documentNFPersonalized || user.documentPersonalized, // formatted: "529.982.247-25"
})
