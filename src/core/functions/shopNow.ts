/** Milliseconds that the shop's clock is ahead of the phone's. 0 if the phone's clock is right. */
let offset = 0

/**
 * The phone's clock counts as right if it differs from a service's clock by less than this, in milliseconds. The clocks of the
 * services differ from each other too.
 */
const tolerance = 2 * 60_000

/** The correct time in milliseconds, even if the phone's clock is hours wrong. It may jump, so don't measure durations. */
export const shopNow = () => Date.now() + offset

/** Corrects `shopNow()` by the date in a response. `sentAt` and `receivedAt` are times of the phone's own clock. */
export function syncShopClock(headers: Headers, sentAt: number, receivedAt = Date.now()) {
  const serverTime = readServerTime(headers)
  if (Number.isNaN(serverTime)) return
  // The service wrote its time at some moment between sending and receiving. If the phone sent the request at 12:00:00 and got
  // the response at 12:00:10, and the service wrote 13:00:10, then its clock is 60:00 to 60:10 minutes ahead.
  const minOffset = serverTime - receivedAt - tolerance
  const maxOffset = serverTime - sentAt + tolerance
  const isPossibleOffset = (value: number) => minOffset < value && value < maxOffset
  const isPhoneClockRight = isPossibleOffset(0)
  // The old offset stays if it is still between the two limits, so that the shop's time doesn't jump with each response.
  // Otherwise, any offset between them would do.
  if (isPhoneClockRight) offset = 0
  else if (!isPossibleOffset(offset)) offset = serverTime - receivedAt
}

/** Returns milliseconds, or NaN if the response has no date. */
function readServerTime(headers: Headers) {
  const createdAt = Date.parse(headers.get('date') ?? '')
  // A response from a cache was created `age` seconds ago. The service's clock has moved on since then, so this adds the age.
  const age = Number(headers.get('age') ?? 0) * 1000
  return createdAt + age
}
