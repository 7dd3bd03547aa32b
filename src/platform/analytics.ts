import { queueRecord } from './telemetry'

/** Reports what customers do in the shop. The events have names that are common among web shops, such as "view_item". */
export const analytics = {
  logEvent: (name: string, parameters: Record<string, unknown> = {}) => queueRecord('commerce', { name, parameters }),
}
