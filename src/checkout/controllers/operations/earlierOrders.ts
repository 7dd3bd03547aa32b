import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { earlierOrders } from '#/checkout/repository/phoneCart'
import { diagnoseError } from '#/core/repository/http'
import { wait } from '#/platform/wait'

const maxWait = 2000
const day = 24 * 60 * 60 * 1000

/**
 * Saves the numbers of the orders that the customer already has. If the reply to the next order is lost, the app can recognise it,
 * because it isn't one of these. Throws if the service gives no answer.
 */
export async function fetchAndSaveEarlierOrderIds(clientId: number) {
  const orders = await CheckoutRepository.fetchLatestOrders(clientId)
  if (orders === undefined) return
  const orderIds = orders?.map(order => order.orderId) ?? []
  // An empty list is a mistake if the customer had orders before. If it was saved, an old order would pass for the new one.
  if (!orderIds.length && getSavedOrderIds(clientId)?.length) return
  earlierOrders.set({ clientId, orderIds, readAt: Date.now() })
}

/**
 * Returns the customer's orders as they are now, or as they were at the payment step if the service doesn't answer in time. Returns
 * undefined if neither is known. Throws if the phone has no network: the order couldn't be sent, and the customer would wait for its
 * confirmation in vain.
 */
export async function fetchEarlierOrderIds(clientId: number) {
  const error = await Promise.race([fetchAndSaveEarlierOrderIds(clientId).catch((error: Error) => error), wait(maxWait)])
  if (error && (await diagnoseError(error)).reason === 'offline') throw error
  return getSavedOrderIds(clientId)
}

function getSavedOrderIds(clientId: number) {
  const saved = earlierOrders.get()
  const isValid = saved?.clientId === clientId && Math.abs(Date.now() - saved.readAt) < day
  return isValid ? saved.orderIds : undefined
}
