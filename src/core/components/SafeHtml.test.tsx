/*
 * Renders a link through `SafeHtml`, taps it and compares the addresses that reach the mocked
 * `launchUrl`.
 */
import { cleanup, fireEvent, render } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { launchUrl } from '#/platform/launchUrl'
import { SafeHtml } from './SafeHtml'

vi.mock('#/platform/launchUrl')
// the library that cleans HTML works only in a real browser, so a journey tests it
vi.mock('./sanitizeHtml', () => ({ sanitizeHtml: (html: string) => document.createRange().createContextualFragment(html) }))

afterEach(() => {
  cleanup()
  // Without this, calls from an earlier case would stay in the list that the test compares as a
  // whole.
  vi.clearAllMocks()
})

test.each([
  ['<a href="https://torvale.example/ajuda">', 'https://torvale.example/ajuda'],
  ['<a href="www.entregas.example/7">', 'www.entregas.example/7'],
  ['<a name="devolucao">', undefined],
])('a tap on %s opens %j', (tag, address) => {
  const { container } = render(<SafeHtml keepsLinks html={`Para devolver, ${tag}clique aqui</a>`} />)
  fireEvent.click(container.querySelector('a')!)
  // An anchor without `href` doesn't match `a[href]`, so it gets no listener.
  expect(vi.mocked(launchUrl).mock.calls).toEqual(address ? [[address]] : [])
})
