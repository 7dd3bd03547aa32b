import { Data } from '#/appConfig/Data'
import { get, path, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { PrivacyModel } from '#/user/models/PrivacyModel'
import { outcomeOf } from './outcome'

/** None when the service doesn't tell. */
export async function getPrivacy(code: number) {
  const answer = await get(Environment.urlClient, path`/cliente/${code}/privacidade`)
  return answer.isOk ? answer.read().inner('results', PrivacyModel.fromJson) : undefined
}

/** Replaces the whole record: send back what was read of all that doesn't change. */
export async function setPrivacy(codCliente: number, consent: Omit<PrivacyModel, 'termoAceiteAfiliados'>) {
  const { sms, email, whatsapp, push, termoAceite, termoSorteio } = consent
  const body = {
    codCliente,
    canal: 'APP',
    ip: Data.deviceIp,
    sms,
    email,
    whatsapp,
    notificacaoPush: push,
    termoAceite,
    termoSorteio,
  }
  return outcomeOf(await put(Environment.urlClient, '/cliente/privacidade', body))
}
