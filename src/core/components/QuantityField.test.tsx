import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { QuantityField } from './QuantityField'

afterEach(cleanup)

test('only digits come into the field; an emptied one that is left behind keeps its quantity', () => {
  const onSubmit = vi.fn()
  render(<QuantityField quantity={3} onSubmit={onSubmit} />)
  const field = screen.getByRole<HTMLInputElement>('textbox', { name: 'Quantidade' })
  const type = (value: string) => fireEvent.input(field, { target: { value } })
  type('1')
  type('1a')
  expect(field.value).toBe('1')
  type('12-')
  fireEvent.focusOut(field)
  expect(onSubmit).toHaveBeenCalledExactlyOnceWith('12')
  type('')
  fireEvent.focusOut(field)
  expect(onSubmit).toHaveBeenCalledTimes(1)
  expect(field.value).toBe('3')
})
