import type { UserModel } from '#/core/models/UserModel'

/** To whom the customer's invoices are made out, as saved in the customer's record. */
export type UserNfModel = Pick<UserModel, 'nameNF' | 'documentNF' | 'dddNF' | 'phoneNF' | 'ruralProducerNF' | 'ieNF'>
