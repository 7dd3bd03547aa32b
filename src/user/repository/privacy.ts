import { Data } from '#/appConfig/Data'
import { isRecord } from '#/core/models/read'
import { type Answer, get, path, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { PrivacyModel } from '#/user/models/PrivacyModel'
import { readOutcome, updateWholeRecord } from './outcome'

/** For a customer without a record. Their first change creates it, and accepts the shop's terms like a new account does. */
const noConsents = { ...PrivacyModel.fromJson({}), termoAceite: true }

export const getPrivacy = (code: number) =>
  toResult(
    get(Environment.urlClient, path`/cliente/${code}/privacidade`).then(throwIfUnclear),
    answer => answer.read().object('results', PrivacyModel.fromJson) ?? noConsents,
  )

/**
 * Throws if the answer contains neither consents nor a clear "no record". If this counted as "no consents", the next change would
 * withdraw all that the customer has given.
 */
function throwIfUnclear(answer: Answer) {
  const hasConsents = Object.keys(noConsents).some(answer.read('results').has)
  const isEmpty = answer.parseList('results', json => json)?.length === 0
  // with status 200, only `results: null` and `results: []` mean that there is no record
  const isClear = !answer.isOk || (isRecord(answer.json) && 'results' in answer.json)
  const hasNoRecord = isEmpty && isClear
  if (!hasConsents && !hasNoRecord) throw new UnknownException(`No record, status ${answer.status}`)
  return answer
}

/**
 * Changes consents. The affiliates' terms have their own request. With `isNew`, for an account that was just created, it also
 * works if the earlier consents can't be loaded.
 */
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
