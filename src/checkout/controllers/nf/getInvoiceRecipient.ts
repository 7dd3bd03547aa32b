import type { UserModel } from '#/core/models/UserModel'

/** Whom a person's invoice is made out to, with their CPF: themselves, unless they have named somebody. */
export const getInvoiceRecipient = (user: UserModel) => ({
  name: user.nameNF || user.name,
  cpf: user.documentNFPersonalized || user.documentPersonalized,
})
