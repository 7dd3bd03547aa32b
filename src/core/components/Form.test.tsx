/*
 * Checks where `Form` puts the focus while it is sending and after the service has refused a
 * field. `CouponForm` stands for a page whose request stays pending until the test calls `refuse`.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { DefaultTextFormFild } from './DefaultTextFormFild'
import { Form } from './Form'

afterEach(cleanup)

/**
 * Replaced by the `resolve` of the pending promise once `send` runs, so call it after the submit.
 */
let refuse = () => {}

function CouponForm({ initialError = '' }) {
  const [text, setText] = useState('')
  const [error, setError] = useState(initialError)
  const send = async () => {
    await new Promise<void>(resolve => (refuse = resolve))
    // Set before `send` ends, so the field is already marked as faulty when `Form` looks for one
    // to focus.
    setError('Cupom expirado')
  }
  return (
    <Form submitLabel="Aplicar" veilText="Aguarde..." onSubmit={send}>
      <DefaultTextFormFild label="Cupom" value={text} error={error} onChange={setText} />
    </Form>
  )
}

test('nobody can type while a form is being sent; if the service refuses a field, that field gets the focus', async () => {
  const { container } = render(<CouponForm />)
  const field = screen.getByLabelText('Cupom')
  field.focus()
  fireEvent.submit(container.querySelector('form')!)
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Aplicar' }))
  expect(screen.getByRole('status').textContent).toBe('Aguarde...')
  refuse()
  // The focus moves in an effect after the promise has settled and the form has been drawn again,
  // so the test has to wait.
  await vi.waitFor(() => expect(document.activeElement).toBe(field))
  expect(screen.queryByRole('status')).toBeNull()
})

test('a form that opens with an invalid field does not move the focus there', () => {
  render(<CouponForm initialError="Informe o cupom" />)
  expect(document.activeElement).toBe(document.body)
})
