import { expect, test } from 'vitest'
import { escapeHtml } from './escapeHtml'

test('what was typed reads the same in HTML, as text and inside an attribute', () => {
  const typed = `<img src="x" onerror='alert(1)'> &lt; R&D`
  const place = document.createElement('div')
  place.innerHTML = `<p title="${escapeHtml(typed)}">${escapeHtml(typed)}</p>`
  expect(place.firstElementChild).toMatchObject({ textContent: typed, title: typed, childElementCount: 0 })
})
