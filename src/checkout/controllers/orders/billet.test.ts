/*
 * Checks which address `openBilletUrl` hands to the browser, and that it returns false without a
 * notice if the address is invalid.
 */
import { expect, test, vi } from 'vitest'
import { snackbarMessage } from '#/core/OurSnackbar'
import { openBilletUrl } from './billet'

// The cut starts at the first "<", so a tag in front removes the whole address.
test.each([
  ['https://banco.sandbox/boleto 12.pdf', 'https://banco.sandbox/boleto_12.pdf'],
  ['https://banco.sandbox/12.pdf<br/>', 'https://banco.sandbox/12.pdf'],
  ['www.banco.sandbox/boleto 12.pdf', 'https://www.banco.sandbox/boleto_12.pdf'],
  ['<a>https://banco.sandbox/12.pdf', undefined],
  ['javascript:alert(1)', undefined],
  ['', undefined],
])('the billet address %j opens %j', (address, opened) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  expect(openBilletUrl(address)).toBe(!!opened)
  expect(open.mock.calls.map(([address]) => address)).toEqual(opened ? [opened] : [])
  expect(snackbarMessage.value).toBeUndefined()
  open.mockRestore()
})
