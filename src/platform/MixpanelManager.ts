import { Environment } from '#/core/settings'
import { DeviceInfo } from './DeviceInfo'
import { queueRecord, sendQueuedRecords } from './telemetry'

let customer = {}

/** Product analytics. */
export const MixpanelManager = {
  /** What is still waiting goes out when the app is put away: it may not come back. */
  init() {
    addEventListener('visibilitychange', () => document.hidden && sendQueuedRecords())
  },

  track(event: string, properties: Record<string, unknown> = {}) {
    const identity = { distinct_id: DeviceInfo.deviceKey, ...customer }
    queueRecord('events', { event, properties: { ...identity, ...properties }, token: Environment.mixpanelToken })
  },

  /** Events carry the customer's code and kind until `reset`; never a name, a tax id or a phone. */
  identify(code: number, typePerson: string) {
    customer = { distinct_id: String(code), 'Tipo Pessoa': typePerson }
  },

  reset() {
    customer = {}
  },

  flush: sendQueuedRecords,
}
