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
  const isServiceFailing = orders === undefined
  if (isServiceFailing) return
  // Null means that the service has no orders of this customer.
  const orderIds = (orders ?? []).map(order => order.orderId)
  // An empty list is a mistake if the customer had orders before. If it was saved, an old order would pass for the new one.
  const isListWrong = !orderIds.length && !!getSavedOrderIds(clientId)?.length
  if (isListWrong) return
  earlierOrders.set({ clientId, orderIds, readAt: Date.now() })
}

/**
 * Returns the numbers of the orders that the customer has now. If the service doesn't answer in time, returns those that were saved at
 * the payment step, or undefined if there are none. Throws if the phone has no network.
 */
export async function fetchEarlierOrderIds(clientId: number) {
  try {
    await Promise.race([fetchAndSaveEarlierOrderIds(clientId), wait(maxWait)])
  } catch (error) {
    const { reason } = await diagnoseError(error)
    // Without a network, the new order couldn't be sent either, and the customer would wait for its confirmation in vain.
    if (reason === 'offline') throw error
  }
  return getSavedOrderIds(clientId)
}

/** Returns undefined if nothing was saved for this customer within the last day. */
function getSavedOrderIds(clientId: number) {
  const saved = earlierOrders.get()
  const isValid = saved?.clientId === clientId && Math.abs(Date.now() - saved.readAt) < day
  return isValid ? saved.orderIds : undefined
}
