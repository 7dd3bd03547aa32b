import type { UserModel } from '#/core/models/UserModel'

/** The recipient is the person themselves, unless they have entered somebody else. */
export const getInvoiceRecipient = (user: UserModel) => ({
  name: user.nameNF || user.name,
  cpf: user.documentNFPersonalized || user.documentPersonalized, // formatted: "529.982.247-25"
})
