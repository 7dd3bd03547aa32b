import { Environment } from '#/core/settings'
import { tell } from './telemetry'

/** Product analytics. */
export const MixpanelManager = {
  track(event: string, properties: Record<string, unknown> = {}) {
    tell('events', { event, properties, token: Environment.mixpanelToken })
  },
}
