/** Milliseconds that the shop's clock is ahead of the phone's. 0 if the phone's clock is right. */
let offset = 0

/** Milliseconds that a clock may be wrong and still counts as right, because the clocks of the services differ too. */
const tolerance = 2 * 60_000

/**
 * The current time in milliseconds, also on a phone whose clock is hours wrong. Don't measure durations with it, because it
 * may jump.
 */
export const shopNow = () => Date.now() + offset

/** Corrects `shopNow()` by the date in a response. `sentAt` and `receivedAt` are times of the phone's clock. */
export function syncShopClock(headers: Headers, sentAt: number, receivedAt = Date.now()) {
  // a cached response still has the date when it was created: `age` tells how many seconds ago that was
  const serverTime = Date.parse(headers.get('date') ?? '') + Number(headers.get('age') ?? 0) * 1000
  if (Number.isNaN(serverTime)) return
  const isOffsetRight = (offset: number) =>
    serverTime > sentAt + offset - tolerance && serverTime < receivedAt + offset + tolerance
  if (isOffsetRight(0)) offset = 0
  // an offset that is still right stays, so that the time doesn't jump with each response
  else if (!isOffsetRight(offset)) offset = serverTime - receivedAt
}
