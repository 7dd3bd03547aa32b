import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { earlierOrders } from '#/checkout/repository/phoneCart'
import { diagnoseError } from '#/core/repository/http'
import { wait } from '#/platform/wait'

const maxWait = 2000
const day = 24 * 60 * 60 * 1000

/** If the reply to the next order gets lost, the app recognises the order, because its number isn't among these. */
export async function fetchAndSaveEarlierOrderIds(clientId: number) {
  const orders = await CheckoutRepository.fetchLatestOrders(clientId)
  const isServiceFailing = orders === undefined
  if (isServiceFailing) return
  // If the service has no orders of this customer, `orders` is null.
  const orderIds = orders?.map(order => order.orderId) ?? []
  // If the customer had orders before, an empty list is a mistake. If it were saved, an old order would pass for the new one.
  const isListWrong = !orderIds.length && !!getSavedOrderIds(clientId)?.length
  if (isListWrong) return
  earlierOrders.set({ clientId, orderIds, readAt: Date.now() })
}

/** Without an answer in time, returns the numbers from the payment step, or undefined. Throws if the phone has no network. */
export async function fetchEarlierOrderIds(clientId: number) {
  try {
    await Promise.race([fetchAndSaveEarlierOrderIds(clientId), wait(maxWait)])
  } catch (error) {
    const { reason } = await diagnoseError(error)
    // Without a network, the new order can't be sent either. The customer would wait for its confirmation in vain.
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
