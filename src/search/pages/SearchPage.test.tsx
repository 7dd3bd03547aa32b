/*
 * Renders the search page for a brand, types a new text and picks a suggestion, checking at each
 * step whether the earlier results can be reached. The steps build on each other, so their order
 * matters.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { SearchPage } from './SearchPage'

afterEach(cleanup)

test('while the customer types a new text, the earlier results stay in the document but out of reach', async () => {
  resetAppAndCollectNotices()
  scope.navigatorState = new NavigatorStateKVO()
  render(<SearchPage brand="trena" />)
  const [product] = await screen.findAllByRole('article')
  // An `inert` ancestor takes an element out of reach without removing it from the document.
  const isReachable = () => !product?.closest('[inert]')
  expect(isReachable()).toBe(true)

  const field = screen.getByRole('searchbox')
  // VoiceOver moves the focus like this while it reads the page
  fireEvent.focusIn(field)
  await screen.findAllByRole('article')
  expect(isReachable()).toBe(true)
  fireEvent.input(field, { target: { value: 'martelo' } })
  await screen.findByText('martelo unha')
  expect(isReachable()).toBe(false)
  // Still the same element, so the results were hidden and not rendered anew.
  expect(product?.isConnected).toBe(true)

  fireEvent.click(screen.getByText('martelo unha'))
  await vi.waitFor(() => expect(screen.getAllByRole('article')[0]?.textContent).toMatch(/^Martelo/))
  expect(screen.queryByText('martelo unha')).toBeNull()
  // Unlike the mere focus above, a click on the field brings the suggestions back.
  fireEvent.click(field)
  await screen.findByText('martelo unha')
})
