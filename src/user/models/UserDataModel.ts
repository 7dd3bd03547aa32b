import type { PhoneModel } from '#/core/models/PhoneModel'

/** The data of a customer who creates an account. All fields except `phone` have the names that the service expects. */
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
