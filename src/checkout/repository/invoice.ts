import type { UserNfModel } from '#/checkout/models/UserNfModel'
import type { PhoneModel } from '#/core/models/PhoneModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { outcomeOf } from '#/user/repository/outcome'

/** Saves whom invoices are made out to. */
export async function cadNfe({ ddd, telefone }: PhoneModel, { codCliente, nome, cpf, produtorRural, ie }: UserNfModel) {
  const body = { codCliente: Number(codCliente), nome, ddd, telefone, cpf, produtorRural, inscricaoEstadual: ie }
  return outcomeOf(await put(Environment.urlClient, '/cliente/notafiscal', body))
}
