/*
 * Puts the escaped text into a real element and reads it back, so tags, quotes, a typed entity and
 * a line break must survive as plain text.
 */
import { expect, test } from 'vitest'
import { escapeHtml } from './escapeHtml'

test('typed text looks the same in HTML, with its line breaks', () => {
  const typed = `<img src="x" onerror='alert(1)'> &lt; R&D\nOutra linha`
  const element = document.createElement('div')
  element.innerHTML = escapeHtml(typed)
  expect(element.querySelectorAll(':not(br)')).toHaveLength(0)
  // A `<br>` has an empty `textContent`, so it is read back as the line break.
  expect([...element.childNodes].map(({ textContent }) => textContent || '\n').join('')).toBe(typed)
})
