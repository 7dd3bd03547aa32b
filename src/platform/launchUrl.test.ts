/*
 * Checks which addresses reach `window.open` in a browser, in what form, and that all others only
 * raise an error in the snackbar.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { snackbarMessage } from '#/core/OurSnackbar'
import { launchUrl } from './launchUrl'

const open = vi.spyOn(window, 'open').mockReturnValue(null)

// The spy and the message outlive a test, so old calls or notices would distort the next one.
afterEach(() => {
  open.mockClear()
  snackbarMessage.value = undefined
})

test.each([
  ['https://www.torvale.sandbox/ajuda'],
  ['http://torvale.example'],
  ['tel:08001234567'],
  ['mailto:sac@torvale.example'],
  ['www.entregas.example/rastreio?codigo=7', 'https://www.entregas.example/rastreio?codigo=7'],
  ['WWW.entregas.example', 'https://WWW.entregas.example'],
  ['//entregas.example/rastreio', 'https://entregas.example/rastreio'],
])('%s opens', (address, opened = address) => {
  launchUrl(address)
  expect(open.mock.calls[0]![0]).toBe(opened)
})

// The URL parser drops leading spaces and line breaks, so the scripts here are still recognised as
// `javascript:`.
test.each([
  'javascript:alert(1)',
  ' JavaScript:alert(1)',
  'java\nscript:alert(1)',
  'data:text/html,<script>alert(1)</script>',
  'intent://x#Intent;end',
  'file:///etc/hosts',
  'URL_X not found',
  '/ajuda',
  '//',
  '',
])('%j opens nothing and shows a notice', address => {
  launchUrl(address)
  expect(open).not.toHaveBeenCalled()
  expect(snackbarMessage.value?.isError).toBe(true)
})
