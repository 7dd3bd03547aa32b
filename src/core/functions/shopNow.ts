/** Milliseconds that the shop's clock is ahead of the phone's. 0 if the phone's clock is right. */
let offset = 0

/**
 * The phone's clock counts as right if it differs from a service's clock by less than this, in milliseconds. It can't be 0,
 * because the clocks of the services differ from each other too.
 */
const tolerance = 2 * 60_000

/**
 * The current time in milliseconds. The phone's clock is corrected if it is wrong by more than `tolerance`. Any response
 * can change this correction, so don't measure durations.
 */
export const shopNow = () => Date.now() + offset

/** Corrects `shopNow()` by the date in a response. `sentAt` and `receivedAt` are times of the phone's own clock. */
export function syncShopClock(headers: Headers, sentAt: number, receivedAt = Date.now()) {
  const serverTime = readServerTime(headers)
  if (Number.isNaN(serverTime)) return
  // the service wrote its time between `sentAt` and `receivedAt`, so it is ahead of the phone by `minOffset` to `maxOffset`
  const minOffset = serverTime - receivedAt
  const maxOffset = serverTime - sentAt
  const isPossible = (value: number) => minOffset - tolerance < value && value < maxOffset + tolerance
  // The phone's clock counts as right if an offset of 0 is possible. Otherwise keep the old one if that is possible: with a new
  // offset for each response, the shop's time would jump.
  const possibleOffset = [0, offset].find(isPossible)
  offset = possibleOffset ?? minOffset // `minOffset` is exact if the response arrived as soon as the service had sent it
}

function readServerTime(headers: Headers) {
  const createdAt = Date.parse(headers.get('date') ?? '') // NaN if the header is missing
  // A response from a cache was created `age` seconds ago. The service's clock has moved on since then, so this adds the age.
  const age = Number(headers.get('age') ?? 0) * 1000
  return createdAt + age
}
