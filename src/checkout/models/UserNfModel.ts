import type { UserModel } from '#/core/models/UserModel'

/** The recipient of the customer's invoices, as saved in the customer's record. */
export type UserNfModel = Pick<UserModel, 'nameNF' | 'documentNF' | 'dddNF' | 'phoneNF' | 'ruralProducerNF' | 'ieNF'>
