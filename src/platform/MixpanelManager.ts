import { Environment } from '#/core/settings'
import { DeviceInfo } from './DeviceInfo'
import { queueRecord, sendQueuedRecords } from './telemetry'

let customerProperties = {}

export const MixpanelManager = {
  /** Sends the queued events whenever the customer leaves the app, because the phone may then end the app. */
  init() {
    addEventListener('visibilitychange', () => {
      if (document.hidden) sendQueuedRecords()
    })
  },

  track(event: string, properties: Record<string, unknown> = {}) {
    // if a customer is signed in, their id replaces the phone's
    const allProperties = { distinct_id: DeviceInfo.deviceKey, ...customerProperties, ...properties }
    queueRecord('events', { event, properties: allProperties, token: Environment.mixpanelToken })
  },

  /** Adds the customer to all events until `forgetCustomer`. Events must never contain a name, a tax id or a phone number. */
  identifyCustomer(code: number, typePerson: string) {
    customerProperties = { distinct_id: String(code), 'Tipo Pessoa': typePerson }
  },

  forgetCustomer() {
    customerProperties = {}
  },

  flush: sendQueuedRecords,
}
