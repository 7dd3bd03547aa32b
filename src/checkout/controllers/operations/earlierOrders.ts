import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { earlierOrders } from '#/checkout/repository/phoneCart'
import { wait } from '#/platform/wait'

const patience = 2000
const day = 24 * 60 * 60 * 1000

/** Notes which orders the customer has: when the reply to the next one gets lost, the order that is not among these is it. */
export async function readEarlierOrders(clientId: number) {
  const orders = await CheckoutRepository.getLatestOrders(clientId).catch(() => undefined)
  // a list without the orders from before is a mistake: an old one would pass for the new one
  if (orders === undefined || (!orders?.length && known(clientId)?.length)) return
  earlierOrders.set({ clientId, orderIds: orders?.map(each => each.orderId) ?? [], readAt: Date.now() })
}

/** As they are now; when the list doesn't come, as they were at the payment step; or nothing. */
export async function ordersBefore(clientId: number) {
  await Promise.race([readEarlierOrders(clientId), wait(patience)])
  return known(clientId)
}

function known(clientId: number) {
  const note = earlierOrders.get()
  const isOfToday = note?.clientId === clientId && Math.abs(Date.now() - note.readAt) < day
  return isOfToday ? note.orderIds : undefined
}
