/*
 * Runs the ratings section against the sandbox server, whose requests can be made to fail with
 * `drop` and to work again with `heal`. It follows one customer through two failures, first with
 * all ratings and then with the video filter.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadProductPage, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { sandbox } from '#sandbox/index'
import { RatingsSection } from './RatingsSection'

const tape = 1021 // 1,200 ratings

// The stub reports from within `observe`, so the section appears without any scrolling. Its first
// entry says "not visible": code that reads just that one would never show the ratings.
beforeEach(() => {
  resetAppAndCollectNotices()
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(readonly callback: (entries: { isIntersecting: boolean }[]) => void) {}
      // a busy phone reports two changes at once
      observe = () => this.callback([{ isIntersecting: false }, { isIntersecting: true }])
      disconnect = () => undefined
    },
  )
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

test('if ratings fail to load, the customer can try again, also with the filter for videos', async () => {
  sandbox.drop('/avaliacao')
  render(<RatingsSection controller={await loadProductPage(tape)} />)
  const retry = await screen.findByText('Tentar novamente')
  sandbox.heal()
  fireEvent.click(retry)
  await vi.waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(5))

  // From here on, requests with the video filter fail, and the retry must ask for videos again.
  sandbox.drop('filtro=V')
  fireEvent.click(screen.getByText(/^Vídeos/))
  const retryVideos = await screen.findByText('Tentar novamente')
  sandbox.heal()
  fireEvent.click(retryVideos)
  // Counts video buttons, because five articles could just as well be the unfiltered ratings from
  // before.
  await vi.waitFor(() => expect(screen.getAllByLabelText('Assistir ao vídeo')).toHaveLength(5))
  expect(screen.queryByText('Tentar novamente')).toBeNull()
})
