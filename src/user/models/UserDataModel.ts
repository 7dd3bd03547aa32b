import type { PhoneModel } from '#/core/models/PhoneModel'

/** A customer's data with the field names that services expect. Each request sends only some of them. */
export interface UserDataModel {
  codCliente: number
  tipoPessoa?: string
  nomeRazaoSocial?: string
  nomeComprador?: string
  email?: string
  senha?: string
  documento?: string
  phone?: PhoneModel
}
