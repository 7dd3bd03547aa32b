import { queueRecord } from './telemetry'

/** Tracks how customers use the shop: "view_item", "add_to_cart", "remove_from_cart", "add_to_wishlist", "search", "logout". */
export const analytics = {
  logEvent: (name: string, parameters: Record<string, unknown> = {}) => queueRecord('commerce', { name, parameters }),
}
