import { Environment } from '#/core/settings'
import { DeviceInfo } from './DeviceInfo'
import { queueRecord, sendQueuedRecords } from './telemetry'

let customerProperties = {}

/** Tracks what customers do in the app. */
export const MixpanelManager = {
  /** Sends the queued events whenever the customer leaves the app, because the phone may end it at any moment then. */
  init() {
    addEventListener('visibilitychange', () => {
      if (document.hidden) sendQueuedRecords()
    })
  },

  track(event: string, properties: Record<string, unknown> = {}) {
    // the customer's id, if somebody is signed in, replaces the id of the phone
    const identity = { distinct_id: DeviceInfo.deviceKey, ...customerProperties }
    queueRecord('events', { event, properties: { ...identity, ...properties }, token: Environment.mixpanelToken })
  },

  /**
   * Adds the customer's code, and whether they are a person or a company, to all events until `reset`. Events must never contain
   * a name, a tax id or a phone number.
   */
  identify(code: number, typePerson: string) {
    customerProperties = { distinct_id: String(code), 'Tipo Pessoa': typePerson }
  },

  reset() {
    customerProperties = {}
  },

  flush: sendQueuedRecords,
}
