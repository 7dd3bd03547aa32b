import { Data } from '#/appConfig/Data'
import { found, get, path, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { PrivacyModel } from '#/user/models/PrivacyModel'
import { outcomeOf } from './outcome'

export const getPrivacy = (code: number) =>
  found(get(Environment.urlClient, path`/cliente/${code}/privacidade`), answer =>
    answer.read().inner('results', PrivacyModel.fromJson),
  )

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
