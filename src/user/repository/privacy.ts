import { Data } from '#/appConfig/Data'
import { isRecord } from '#/core/models/read'
import { type Answer, get, path, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { PrivacyModel } from '#/user/models/PrivacyModel'
import { readOutcome, saveTouchedFields } from './outcome'

/** For customers who have never saved consents. `termoAceite` is true: their first change also accepts the shop's terms. */
const noConsents = { ...PrivacyModel.fromJson({}), termoAceite: true }

/** Returns what the customer has agreed to, such as offers by SMS or e-mail. */
export const getPrivacy = (code: number) =>
  toResult(
    get(Environment.urlClient, path`/cliente/${code}/privacidade`).then(throwIfConsentsAreUnknown),
    // if there is no record, the customer hasn't saved any consents yet
    answer => answer.read().object('results', PrivacyModel.fromJson) ?? noConsents,
  )

/** Throws if the consents couldn't be loaded: the next change, which sends all of them, would withdraw those that are missing. */
function throwIfConsentsAreUnknown(answer: Answer) {
  const results = answer.read('results')
  const hasConsents = Object.keys(noConsents).some(field => results.has(field)) // the answer uses the same names
  if (hasConsents || saysNoRecordExists(answer)) return answer
  throw new UnknownException(`No record, status ${answer.status}`)
}

function saysNoRecordExists(answer: Answer) {
  if (!answer.isOk) return answer.hasFoundNothing // "not found" (404) or "no content" (204)
  // `{ results: null }` and `{ results: [] }` mean that there is no record, but `{}` says nothing about the consents
  const results = isRecord(answer.json) ? answer.json.results : undefined
  const isEmptyList = Array.isArray(results) && !results.length
  return results === null || isEmptyList
}

/** Saves the changed consents. If the saved ones can't be loaded, sends nothing, except for a new account (`isNew`). */
export const setPrivacy = (code: number, touched: Partial<Omit<PrivacyModel, 'termoAceiteAfiliados'>>, isNew = false) =>
  saveTouchedFields({
    queue: `consents ${code}`,
    read: async () => {
      const { value: savedConsents } = await getPrivacy(code)
      if (savedConsents) return savedConsents
      // Without the saved consents, the change could withdraw them, so cancel it. A new account has none that it could lose.
      return isNew ? PrivacyModel.fromJson({}) : undefined
    },
    touched,
    // without the affiliate terms (`termoAceiteAfiliados`), which have their own requests
    write: async ({ sms, email, whatsapp, push, termoAceite, termoSorteio }) => {
      const consents = { sms, email, whatsapp, notificacaoPush: push, termoAceite, termoSorteio }
      const body = { codCliente: code, canal: 'APP', ip: Data.deviceIp, ...consents }
      return readOutcome(await put(Environment.urlClient, '/cliente/privacidade', body))
    },
  })
