import { expect, test } from 'vitest'
import { escapeHtml } from './escapeHtml'

test('what was typed reads the same in HTML, line by line', () => {
  const typed = `<img src="x" onerror='alert(1)'> &lt; R&D\nOutra linha`
  const place = document.createElement('div')
  place.innerHTML = escapeHtml(typed)
  expect(place.querySelectorAll(':not(br)')).toHaveLength(0)
  expect([...place.childNodes].map(({ textContent }) => textContent || '\n').join('')).toBe(typed)
})
