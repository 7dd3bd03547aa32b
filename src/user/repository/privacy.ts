import { Data } from '#/appConfig/Data'
import { isRecord, keepUnparsed } from '#/core/models/read'
import { type Answer, get, path, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { UnknownException } from '#/core/utils/exceptions'
import { PrivacyModel } from '#/user/models/PrivacyModel'
import { readOutcome, updateWholeRecord } from './outcome'

/** The consents of a customer who has never saved any. With `termoAceite`, their first change also accepts the shop's terms. */
const noConsents = { ...PrivacyModel.fromJson({}), termoAceite: true }

/** Returns the customer's consents. */
export const getPrivacy = (code: number) =>
  toResult(
    get(Environment.urlClient, path`/cliente/${code}/privacidade`).then(throwIfUnclear),
    answer => answer.read().object('results', PrivacyModel.fromJson) ?? noConsents,
  )

/**
 * Only these answers say that the customer has no consents: "not found" (404), "no content" (204), `{ results: null }` and
 * `{ results: [] }`. If any other counted as "none", the next change would withdraw all consents that the customer has given,
 * because every change sends all of them.
 */
function throwIfUnclear(answer: Answer) {
  const { isOk, json, status } = answer
  const hasConsents = Object.keys(noConsents).some(answer.read('results').has)
  if (hasConsents) return answer
  // `parseList` returns an empty list for the four answers above, but also for `{}`, which says nothing about the consents
  const isListEmpty = answer.parseList('results', keepUnparsed)?.length === 0
  const isResultsMissing = isOk && !(isRecord(json) && 'results' in json)
  if (isListEmpty && !isResultsMissing) return answer
  throw new UnknownException(`No record, status ${status}`)
}

/**
 * Saves all consents but the affiliate terms, which have their own requests. `isNew` is for an account that was just created. The
 * change is then saved even if the earlier consents can't be loaded.
 */
export const setPrivacy = (code: number, touched: Partial<Omit<PrivacyModel, 'termoAceiteAfiliados'>>, isNew = false) =>
  updateWholeRecord({
    queue: `consents ${code}`,
    read: async () => {
      const { value: savedConsents } = await getPrivacy(code)
      if (savedConsents) return savedConsents
      // a new account has no earlier consents that the change could overwrite
      return isNew ? PrivacyModel.fromJson({}) : undefined
    },
    touched,
    write: async ({ sms, email, whatsapp, push, termoAceite, termoSorteio }) => {
      const consents = { sms, email, whatsapp, notificacaoPush: push, termoAceite, termoSorteio }
      const body = { codCliente: code, canal: 'APP', ip: Data.deviceIp, ...consents }
      return readOutcome(await put(Environment.urlClient, '/cliente/privacidade', body))
    },
  })
