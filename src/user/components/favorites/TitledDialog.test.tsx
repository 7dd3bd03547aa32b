/*
 * Guards the way `TitledDialog` calls `close`, because its callers may treat an argument as the
 * customer's answer.
 */
import { fireEvent, render, screen } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { TitledDialog } from './TitledDialog'

test('the close button cancels the dialog: it passes no answer, which could count as a chosen list', () => {
  const close = vi.fn()
  render(
    <TitledDialog title="Mover Produto" close={close}>
      <p />
    </TitledDialog>,
  )
  fireEvent.click(screen.getByRole('button', { name: 'Fechar' }))
  // Expects exactly one call with no arguments. Passing `close` directly as the click handler
  // would record the event and give `[[event]]`.
  expect(close.mock.calls).toEqual([[]])
})
