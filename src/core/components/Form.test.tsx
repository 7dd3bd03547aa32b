import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { DefaultTextFormFild } from './DefaultTextFormFild'
import { Form } from './Form'

afterEach(cleanup)

let refuse = () => {}

function Coupon({ fault = '' }) {
  const [text, setText] = useState('')
  const [error, setError] = useState(fault)
  const send = async () => {
    await new Promise<void>(resolve => (refuse = resolve))
    setError('Cupom expirado')
  }
  return (
    <Form submitLabel="Aplicar" veil="Aguarde..." onSubmit={send}>
      <DefaultTextFormFild label="Cupom" value={text} error={error} onChange={setText} />
    </Form>
  )
}

test('while a form is sent nobody types into it; a refusal leads back to its field', async () => {
  const { container } = render(<Coupon />)
  const field = screen.getByLabelText('Cupom')
  field.focus()
  fireEvent.submit(container.querySelector('form')!)
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Aplicar' }))
  expect(screen.getByRole('status').textContent).toBe('Aguarde...')
  refuse()
  await vi.waitFor(() => expect(document.activeElement).toBe(field))
  expect(screen.queryByRole('status')).toBeNull()
})

test('a form opens where it begins, though a field may be faulty already', () => {
  render(<Coupon fault="Informe o cupom" />)
  expect(document.activeElement).toBe(document.body)
})
