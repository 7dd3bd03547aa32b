import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dayFromToday, formatDate } from './dates'
import { shopNow, syncShopClock } from './shopNow'

const minute = 60_000
const hour = 60 * minute
const right = Date.parse('2027-03-10T12:00:00-03:00')

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => {
  syncShopClock(new Headers({ date: new Date().toUTCString() }), Date.now())
  vi.useRealTimers()
})

/** An answer that comes while the phone's clock is so much ahead of the shop's. */
function answer(ahead: number, { took = 300, age = 0 } = {}) {
  vi.setSystemTime(right + ahead)
  const headers = new Headers({ date: new Date(right - age).toUTCString(), age: String(age / 1000) })
  syncShopClock(headers, Date.now() - took)
  return shopNow() - right
}

test.each([
  ['right', 0, {}, 0],
  ['a little fast', minute, {}, minute],
  ['hours fast', 13 * hour, {}, 0],
  ['hours slow', -13 * hour, {}, 0],
  ['right, though the answer took long', 0, { took: 5 * minute }, 0],
  ['right, though the answer is an old one', 0, { age: 10 * minute }, 0],
])('a phone’s clock that is %s', (_, ahead, how, left) => {
  expect(answer(ahead, how)).toBe(left)
})

test('one that is put right counts again with the next answer, and no answer without a time changes anything', () => {
  answer(13 * hour)
  expect(formatDate(dayFromToday(0))).toBe('10/03/2027')
  syncShopClock(new Headers(), Date.now())
  expect(shopNow()).toBe(right)
  expect(answer(0)).toBe(0)
})
