import type { PhoneModel } from '#/core/models/PhoneModel'

/** The data of a customer under the names that requests use. Each request sends only some of the fields. */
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
