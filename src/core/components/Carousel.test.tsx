/*
 * Checks two scroll events that must not report a new slide through `onShow`: one after the row is
 * gone, and one from pulling it too far.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { Carousel } from './Carousel'

function renderRow() {
  const onShow = vi.fn()
  render(
    <Carousel label="Fotos" onShow={onShow}>
      <p>Frente</p>
      <p>Verso</p>
    </Carousel>,
  )
  return { row: screen.getByText('Frente').closest('ul')!, onShow }
}

test('a scroll event that arrives after the row has been removed is ignored', () => {
  const { row, onShow } = renderRow()
  cleanup()
  fireEvent.scroll(row)
  expect(onShow).not.toHaveBeenCalled()
})

test('pulling the row beyond its start keeps the first slide current', () => {
  const { row, onShow } = renderRow()
  // The scroll position gives -300 / 400, which rounds to -1. Unless raised to 0, that would count
  // as the last slide.
  const sizes = { clientWidth: 400, scrollWidth: 800, scrollLeft: -300 }
  for (const [name, value] of Object.entries(sizes)) Object.defineProperty(row, name, { value })
  fireEvent.scroll(row)
  expect(onShow).not.toHaveBeenCalled()
})
