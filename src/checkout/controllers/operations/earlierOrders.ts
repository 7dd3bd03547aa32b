import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { earlierOrders } from '#/checkout/repository/phoneCart'
import { waitForOptional } from './shownOrder'

const day = 24 * 60 * 60 * 1000

/** Saves the ids of the customer's orders. If the reply to the next order gets lost, the app looks for an order with a new id. */
export async function fetchAndSaveEarlierOrderIds(clientId: number) {
  const orders = await CheckoutRepository.fetchLatestOrders(clientId)
  const isServiceFailing = orders === undefined
  if (isServiceFailing) return
  const orderIds = orders?.map(order => order.orderId) ?? [] // `orders` is null if the customer has none
  // If the customer had orders, an empty list is wrong. Keep the saved one, otherwise an old order would later seem to be new.
  const isEmptyListWrong = !orderIds.length && !!getSavedOrderIds(clientId)?.length
  if (isEmptyListWrong) return
  earlierOrders.set({ clientId, orderIds, readAt: Date.now() })
}

/**
 * Returns the ids of the orders that the customer already has. If the service fails or is too slow, returns those that were saved
 * at the payment step, or undefined if there are none.
 */
export async function fetchEarlierOrderIds(clientId: number) {
  await waitForOptional(fetchAndSaveEarlierOrderIds(clientId))
  // If the service has failed or is too slow, these are still the ids that were saved at the payment step.
  return getSavedOrderIds(clientId)
}

/** Returns undefined if nothing was saved for this customer within the last day. */
function getSavedOrderIds(clientId: number) {
  const saved = earlierOrders.get()
  // `Math.abs`, because the time difference is negative if the phone's clock was set back.
  const isValid = saved?.clientId === clientId && Math.abs(Date.now() - saved.readAt) < day
  return isValid ? saved.orderIds : undefined
}
