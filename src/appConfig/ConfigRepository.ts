import { findList, isRecord } from '#/core/models/read'
import { type Answer, get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { storage } from '#/platform/storage'
import { AppConfigModel } from './AppConfigModel'
import { GenericConfigModel } from './GenericConfigModel'

/** Fetches the app's configuration and saves it. If that fails, returns the last one that was saved, or the defaults. */
export async function getAppConfig() {
  try {
    const answer = await get(Environment.urlAux, '/appconfig/v2', { token: 'aux', timeout: 5000 })
    const config = extractAppConfig(answer)
    saveConfiguration('appConfig', config)
    return AppConfigModel.fromJson(config)
  } catch (error) {
    const message = `Erro na API AUX => getAppConfig(${Environment.urlAux}/appconfig/v2)`
    CrashLyticsManager.recordError(error, undefined, { message })
    return getSavedAppConfig()
  }
}

/** Returns the JSON of the configuration. Throws if the answer contains none. */
function extractAppConfig(answer: Answer) {
  const [config] = findList(answer.json) ?? [] // the service sends a list that contains only the configuration
  if (!answer.isOk || !isRecord(config)) throw new Error(`No configuration, status ${answer.status}`)
  return config
}

/** Fetches the settings that turn features of the shop on and off, and saves them. Returns undefined if the request fails. */
export async function getConfigGeneric() {
  const answer = await get(Environment.urlGeneric, '/config').catch(() => undefined)
  const json = answer?.isOk ? answer.json : undefined
  const config = isRecord(json) ? json.results : undefined
  if (!isRecord(config)) return undefined
  saveConfiguration('genericConfig', config)
  return config
}

export const getSavedAppConfig = () => AppConfigModel.fromJson(readSavedConfiguration('appConfig'))
export const getSavedGenericConfig = () => GenericConfigModel.fromJson(readSavedConfiguration('genericConfig'))

export const hasSavedConfigurations = () =>
  isRecord(readSavedConfiguration('appConfig')) && isRecord(readSavedConfiguration('genericConfig'))

const saveConfiguration = (name: string, json: object) => storage.set(name, JSON.stringify(json), { keepOldOnFailure: true })

function readSavedConfiguration(name: string): unknown {
  const text = storage.get(name)
  if (!text) return undefined
  try {
    return JSON.parse(text)
  } catch {
    // the saved text is damaged
    return undefined
  }
}
