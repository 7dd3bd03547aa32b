import { isRecord } from '#/core/models/read'
import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { CrashLyticsManager } from '#/platform/CrashLyticsManager'
import { storage } from '#/platform/storage'
import { AppConfigModel } from './AppConfigModel'
import { GenericConfigModel } from './GenericConfigModel'

/** The app's remote configuration; without an answer the last one that came, and at first the built-in one. */
export async function getAppConfig() {
  try {
    const answer = await get(Environment.urlAux, '/appconfig/v2', { token: 'aux', timeout: 5000 })
    const [json] = (answer.isOk && answer.list(undefined, json => json)) || []
    if (!isRecord(json)) throw new Error(`No configuration, status ${answer.status}`)
    saveConfiguration('appConfig', json)
    return AppConfigModel.fromJson(json)
  } catch (error) {
    const message = `Erro na API AUX => getAppConfig(${Environment.urlAux}/appconfig/v2)`
    CrashLyticsManager.recordError(error, undefined, { message })
    return getSavedAppConfig()
  }
}

/** The store's switches as the service names them; none without an answer. */
export async function getConfigGeneric() {
  const answer = await get(Environment.urlGeneric, '/config').catch(() => undefined)
  const results = answer?.isOk ? (answer.json as { results?: unknown } | undefined)?.results : undefined
  if (!isRecord(results)) return
  saveConfiguration('genericConfig', results)
  return results
}

export const getSavedAppConfig = () => AppConfigModel.fromJson(readSavedConfiguration('appConfig'))
export const getSavedGenericConfig = () => GenericConfigModel.fromJson(readSavedConfiguration('genericConfig'))

/** Whether both configurations came in an earlier run. */
export const hasSavedConfigurations = () =>
  isRecord(readSavedConfiguration('appConfig')) && isRecord(readSavedConfiguration('genericConfig'))

const saveConfiguration = (name: string, json: object) => storage.set(name, JSON.stringify(json), { orKeepsOld: true })

function readSavedConfiguration(name: string): unknown {
  try {
    return JSON.parse(storage.get(name) ?? '')
  } catch {
    return undefined
  }
}
