import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { Carousel } from './Carousel'

test('a scroll event that arrives after the row has been removed is ignored', () => {
  const show = vi.fn()
  render(
    <Carousel label="Fotos" onShow={show}>
      <p>Frente</p>
      <p>Verso</p>
    </Carousel>,
  )
  const row = screen.getByText('Frente').closest('ul')!
  cleanup()
  fireEvent.scroll(row)
  expect(show).not.toHaveBeenCalled()
})

test('pulling the row beyond its start keeps the first slide current', () => {
  const show = vi.fn()
  render(
    <Carousel label="Fotos" onShow={show}>
      <p>Frente</p>
      <p>Verso</p>
    </Carousel>,
  )
  const row = screen.getByText('Frente').closest('ul')!
  const sizes = { clientWidth: 400, scrollWidth: 800, scrollLeft: -300 }
  for (const [name, value] of Object.entries(sizes)) Object.defineProperty(row, name, { value })
  fireEvent.scroll(row)
  expect(show).not.toHaveBeenCalled()
})
