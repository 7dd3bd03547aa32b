/*
 * Sets the phone's clock wrong, feeds in responses with a correct date and measures how far
 * `shopNow()` is from the true time. The correction is module state that outlives a test, so it is
 * reset after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatDate, getDayFromToday } from './dates'
import { shopNow, syncShopClock } from './shopNow'

const minute = 60_000
const hour = 60 * minute
/** The correct time. */
const now = Date.parse('2027-03-10T12:00:00-03:00')

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => {
  // A response that agrees with the phone's clock makes an offset of 0 possible again, which drops
  // the old correction.
  syncShopClock(new Headers({ date: new Date().toUTCString() }), Date.now())
  vi.useRealTimers()
})

/**
 * Receives a response while the phone's clock is `ahead`. Returns how wrong `shopNow()` is after it. All times are in
 * milliseconds.
 */
function receiveResponse(ahead: number, { duration = 300, age = 0 } = {}) {
  vi.setSystemTime(now + ahead)
  // A cached response has an old date and an `age` in seconds. Together they give `now` again.
  const headers = new Headers({ date: new Date(now - age).toUTCString(), age: String(age / 1000) })
  syncShopClock(headers, Date.now() - duration)
  return shopNow() - now
}

test.each([
  ['right', 0, {}, 0],
  ['a little fast', minute, {}, minute],
  ['hours fast', 13 * hour, {}, 0],
  ['hours slow', -13 * hour, {}, 0],
  ['right, though the response took 5 minutes', 0, { duration: 5 * minute }, 0],
  ['right, though the response comes from a cache', 0, { age: 10 * minute }, 0],
])('shopNow() corrects the phone’s clock only if that is hours wrong: it is %s', (_, ahead, response, error) => {
  expect(receiveResponse(ahead, response)).toBe(error)
})

test('after the phone’s clock has been corrected, the next response with a date corrects shopNow()', () => {
  receiveResponse(13 * hour)
  // Without the correction, the phone would already say 01:00 on 11 March, in the shop's time of
  // -03:00.
  expect(formatDate(getDayFromToday(0))).toBe('10/03/2027')
  // Without a date, the correction stays as it is.
  syncShopClock(new Headers(), Date.now())
  expect(shopNow()).toBe(now)
  expect(receiveResponse(0)).toBe(0)
})
