/*
 * Checks when a cancelled file field counts as a refused camera: only for a camera source, and
 * only soon after the tap.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { snackbarMessage } from '#/core/OurSnackbar'
import { pickFile } from './pickFile'

const getNotice = () => snackbarMessage.value?.text ?? ''

test.each([
  ['photo', 100, true],
  ['video', 100, true],
  ['photo', 900, false],
  ['files', 100, false],
] as const)('"%s" is cancelled after %i ms; a notice about a refused camera: %s', async (source, time, hasNotice) => {
  // Only the clock that `pickFile` reads is faked: 100 ms lies below its limit of 400, 900 above.
  vi.useFakeTimers({ toFake: ['performance'] })
  onTestFinished(() => void vi.useRealTimers())
  snackbarMessage.value = undefined
  const picking = pickFile(source)
  vi.advanceTimersByTime(time)
  document.querySelector('input')!.dispatchEvent(new Event('cancel'))
  expect(await picking).toBeUndefined()
  expect(getNotice().includes('configurações do celular')).toBe(hasNotice)
  expect(document.querySelector('input')).toBeNull()
})
