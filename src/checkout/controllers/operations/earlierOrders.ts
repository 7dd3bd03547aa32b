import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { earlierOrders } from '#/checkout/repository/phoneCart'
import { toFailure } from '#/core/repository/http'
import { wait } from '#/platform/wait'

const maxWait = 2000
const day = 24 * 60 * 60 * 1000

/**
 * Saves which orders the customer has. If the reply to the next one is lost, that is the one which isn't among these. Throws if the
 * service gives no answer.
 */
export async function saveEarlierOrders(clientId: number) {
  const orders = await CheckoutRepository.getLatestOrders(clientId)
  // a list without the orders from before is a mistake: an old one would pass for the new one
  if (orders === undefined || (!orders?.length && getSavedOrderIds(clientId)?.length)) return
  earlierOrders.set({ clientId, orderIds: orders?.map(each => each.orderId) ?? [], readAt: Date.now() })
}

/**
 * Returns the customer's orders as they are now, or as they were at the payment step if the service doesn't tell in time. Returns
 * undefined if neither is known. Throws if the phone has no network: an order that is sent then would be looked for in vain.
 */
export async function loadEarlierOrders(clientId: number) {
  const error = await Promise.race([saveEarlierOrders(clientId).catch((error: Error) => error), wait(maxWait)])
  if (error && (await toFailure(error)).reason === 'offline') throw error
  return getSavedOrderIds(clientId)
}

function getSavedOrderIds(clientId: number) {
  const note = earlierOrders.get()
  const isOfToday = note?.clientId === clientId && Math.abs(Date.now() - note.readAt) < day
  return isOfToday ? note.orderIds : undefined
}
