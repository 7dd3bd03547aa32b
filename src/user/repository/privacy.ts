import { Data } from '#/appConfig/Data'
import { isRecord } from '#/core/models/read'
import { type Answer, get, path, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { PrivacyModel } from '#/user/models/PrivacyModel'
import { readOutcome, updateWholeRecord } from './outcome'

/** Before the first one there is no record: the shop's own terms are agreed to with it, as at the sign-up. */
const noConsents = { ...PrivacyModel.fromJson({}), termoAceite: true }

export const getPrivacy = (code: number) =>
  toResult(
    get(Environment.urlClient, path`/cliente/${code}/privacidade`).then(throwIfUnclear),
    answer => answer.read().object('results', PrivacyModel.fromJson) ?? noConsents,
  )

/** What nobody has told is no refusal: written back it would take away what the customer has agreed to. */
function throwIfUnclear(answer: Answer) {
  const isTold = Object.keys(noConsents).some(answer.read('results').has)
  const isEmpty = answer.list('results', json => json)?.length === 0
  const isNone = isEmpty && (!answer.isOk || (isRecord(answer.json) && 'results' in answer.json))
  if (!isTold && !isNone) throw new UnknownException(`No record, status ${answer.status}`)
  return answer
}

/** All but the affiliates' terms, which have a call of their own. Of a new customer there may be no record yet. */
export const setPrivacy = (code: number, touched: Partial<Omit<PrivacyModel, 'termoAceiteAfiliados'>>, isNew = false) =>
  updateWholeRecord({
    queue: `consents ${code}`,
    read: async () => (await getPrivacy(code)).value ?? (isNew ? PrivacyModel.fromJson({}) : undefined),
    touched,
    write: async ({ sms, email, whatsapp, push, termoAceite, termoSorteio }) => {
      const consents = { sms, email, whatsapp, notificacaoPush: push, termoAceite, termoSorteio }
      const body = { codCliente: code, canal: 'APP', ip: Data.deviceIp, ...consents }
      return readOutcome(await put(Environment.urlClient, '/cliente/privacidade', body))
    },
  })
