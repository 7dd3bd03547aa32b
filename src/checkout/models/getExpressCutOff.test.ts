import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getExpressCutOff } from './getExpressCutOff'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-02T10:20:00') }))
afterEach(() => void vi.useRealTimers())

test.each([
  ['an hour ahead, whatever the phone’s clock says', '2026-03-02T13:00:00', '14:00', 60],
  ['whatever zone the service names', '2026-03-02T13:00:00.000Z', '14:00', 60],
  ['midnight ends the day', '2026-03-02T23:30:00', '00:00', 30],
  ['over: what is on offer then comes with the next one', '2026-03-02T14:00:00', '14:00', null],
  ['no time', undefined, '14:00', null],
  ['no hour', '2026-03-02T13:00:00', undefined, null],
])('%s', (_, dataAtual, horarioDeCorte, minutes) => {
  const cutOff = getExpressCutOff({ dataAtual, horarioDeCorte })
  expect(cutOff && (cutOff.getTime() - Date.now()) / 60_000).toBe(minutes)
})
