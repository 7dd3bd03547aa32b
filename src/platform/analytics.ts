import { queueRecord } from './telemetry'

/** Reports what customers do in the shop, under the standard names of the commerce analytics, such as "view_item" or "search". */
export const analytics = {
  logEvent: (name: string, parameters: Record<string, unknown> = {}) => queueRecord('commerce', { name, parameters }),
}
