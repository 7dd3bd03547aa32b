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
