import { Data } from '#/appConfig/Data'
import { found, get, path, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { PrivacyModel } from '#/user/models/PrivacyModel'
import { amended, outcomeOf } from './outcome'

export const getPrivacy = (code: number) =>
  found(get(Environment.urlClient, path`/cliente/${code}/privacidade`), answer =>
    answer.read().inner('results', PrivacyModel.fromJson),
  )

/** All but the affiliates' terms, which have a call of their own. Of a new customer there may be no record yet. */
export const setPrivacy = (code: number, touched: Partial<Omit<PrivacyModel, 'termoAceiteAfiliados'>>, isNew = false) =>
  amended({
    of: `consents ${code}`,
    read: async () => (await getPrivacy(code)).value ?? (isNew ? PrivacyModel.fromJson({}) : undefined),
    touched,
    write: async ({ sms, email, whatsapp, push, termoAceite, termoSorteio }) => {
      const consents = { sms, email, whatsapp, notificacaoPush: push, termoAceite, termoSorteio }
      const body = { codCliente: code, canal: 'APP', ip: Data.deviceIp, ...consents }
      return outcomeOf(await put(Environment.urlClient, '/cliente/privacidade', body))
    },
  })
