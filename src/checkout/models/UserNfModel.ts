import type { UserModel } from '#/core/models/UserModel'

/** Whom an invoice is made out to, as it stands on the customer's record. */
export type UserNfModel = Pick<UserModel, 'nameNF' | 'documentNF' | 'dddNF' | 'phoneNF' | 'ruralProducerNF' | 'ieNF'>
