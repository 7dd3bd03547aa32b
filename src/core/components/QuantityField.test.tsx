import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { QuantityField } from './QuantityField'

afterEach(cleanup)

const button = () => screen.getByRole('button', { name: /^Quantidade: \d+, alterar$/ })

function typed(...texts: string[]) {
  fireEvent.click(button())
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Quantidade' })
  expect(document.activeElement).toBe(field)
  for (const value of texts) fireEvent.input(field, { target: { value } })
  return field
}

const leave = (field: HTMLElement) => act(() => void fireEvent.focusOut(field))

test('only digits come into the field; an emptied one that is left behind keeps its quantity', () => {
  const onSubmit = vi.fn()
  render(<QuantityField quantity={3} onSubmit={onSubmit} />)
  const field = typed('1', '1a')
  expect(field.value).toBe('1')
  leave(field)
  expect(onSubmit).toHaveBeenCalledExactlyOnceWith('1')
  leave(typed(''))
  expect(onSubmit).toHaveBeenCalledTimes(1)
  expect(button().textContent).toBe('3')
})

test('after the keyboard’s key the button has the focus again, and an emptied field counts', () => {
  const onSubmit = vi.fn()
  render(<QuantityField quantity={3} onSubmit={onSubmit} />)
  for (const [text, submitted] of [
    ['7', '7'],
    ['', ''],
  ] as const) {
    fireEvent.keyDown(typed(text), { key: 'Enter' })
    expect(onSubmit).toHaveBeenLastCalledWith(submitted)
    expect(document.activeElement).toBe(button())
  }
  expect(onSubmit).toHaveBeenCalledTimes(2)
})
