import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadProductPage, startVisit } from '#/products/controllers/product/fixtures'
import { sandbox } from '#sandbox/index'
import { RatingsSection } from './RatingsSection'

const tape = 1021 // 1,200 ratings

beforeEach(() => {
  startVisit()
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(readonly tell: (entries: { isIntersecting: boolean }[]) => void) {}
      // as a busy phone does, which scrolls before it tells anything
      observe = () => this.tell([{ isIntersecting: false }, { isIntersecting: true }])
      disconnect = () => undefined
    },
  )
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

test('ratings that don’t come can be asked for again, also those with a video', async () => {
  sandbox.drop('/avaliacao')
  render(<RatingsSection controller={await loadProductPage(tape)} />)
  const retry = await screen.findByText('Tentar novamente')
  sandbox.heal()
  fireEvent.click(retry)
  await vi.waitFor(() => expect(screen.getAllByRole('article')).toHaveLength(5))

  sandbox.drop('filtro=V')
  fireEvent.click(screen.getByText(/^Vídeos/))
  const retryVideos = await screen.findByText('Tentar novamente')
  sandbox.heal()
  fireEvent.click(retryVideos)
  await vi.waitFor(() => expect(screen.getAllByLabelText('Assistir ao vídeo')).toHaveLength(5))
  expect(screen.queryByText('Tentar novamente')).toBeNull()
})
