/*
 * Checks a refused change from start to end: the switch moves before the answer arrives, and
 * returns when that answer is false.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { CustomSwitch } from './CustomSwitch'

afterEach(cleanup)

test('a switch moves at once, ignores taps while the change is saved, and moves back if it is refused', async () => {
  let answer: (isAccepted: boolean) => void = () => {}
  const onChange = vi.fn(() => new Promise<boolean>(resolve => (answer = resolve)))
  render(<CustomSwitch label="Promoções" value={false} onChange={onChange} />)
  const element = screen.getByRole('switch', { name: 'Promoções' })

  fireEvent.click(element)
  expect(element.getAttribute('aria-checked')).toBe('true')
  fireEvent.click(element)
  // One call with `true` proves that the second tap neither saved again nor switched back.
  expect(onChange.mock.calls).toEqual([[true]])

  await act(async () => answer(false))
  expect(element.getAttribute('aria-checked')).toBe('false')
})
