import type { UserNfModel } from '#/checkout/models/UserNfModel'
import type { PhoneModel } from '#/core/models/PhoneModel'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'

/** Saves whom invoices are made out to; none when the service can't be asked. */
export async function cadNfe({ ddd, telefone }: PhoneModel, { codCliente, nome, cpf, produtorRural, ie }: UserNfModel) {
  const body = { codCliente: Number(codCliente), nome, ddd, telefone, cpf, produtorRural, inscricaoEstadual: ie }
  const answer = await put(Environment.urlClient, '/cliente/notafiscal', body).catch(() => undefined)
  return answer?.isOk ? answer.read().inner('results', json => json as Record<string, unknown>) : undefined
}
