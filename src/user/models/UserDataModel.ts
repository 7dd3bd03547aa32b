import type { PhoneModel } from '#/core/models/PhoneModel'

/** What the calls that change a customer's data send; each takes the fields it knows. */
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
