/*
 * Types into the field and checks which texts reach `onSubmit`. Both tests go through
 * `openAndType`, which needs a closed field and a quantity of 3, so each round must end with the
 * button back on the page.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { QuantityField } from './QuantityField'

afterEach(cleanup)

const getButton = () => screen.getByRole('button', { name: /^Quantidade: \d+, alterar$/ })

function openAndType(...texts: string[]) {
  fireEvent.click(getButton())
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Quantidade' })
  expect(document.activeElement).toBe(field)
  expect(field.value).toBe('3') // the quantity, not what was typed before
  for (const value of texts) fireEvent.input(field, { target: { value } })
  return field
}

/**
 * Runs `closeAndSubmit`, because Preact's compatibility layer handles `onBlur` through the
 * `focusout` event.
 */
const leave = (field: HTMLElement) => act(() => void fireEvent.focusOut(field))

test('the field takes only digits, and the quantity stays if the customer leaves the field empty', () => {
  const onSubmit = vi.fn()
  render(<QuantityField quantity={3} onSubmit={onSubmit} />)
  const field = openAndType('1', '1a')
  expect(field.value).toBe('1')
  leave(field)
  expect(onSubmit).toHaveBeenCalledExactlyOnceWith('1')
  // The draft is now an empty text instead of undefined, and `closeAndSubmit` skips both.
  leave(openAndType(''))
  expect(onSubmit).toHaveBeenCalledTimes(1)
  expect(getButton().textContent).toBe('3')
})

test('Enter submits the field even if it is empty, and the button gets the focus again', () => {
  const onSubmit = vi.fn()
  render(<QuantityField quantity={3} onSubmit={onSubmit} />)
  for (const [text, submitted] of [
    ['7', '7'],
    ['', ''],
  ] as const) {
    fireEvent.keyDown(openAndType(text), { key: 'Enter' })
    expect(onSubmit).toHaveBeenLastCalledWith(submitted)
    expect(document.activeElement).toBe(getButton())
  }
  // One call for each Enter: `7` comes from the blur, the empty text from the key handler itself.
  expect(onSubmit).toHaveBeenCalledTimes(2)
})
