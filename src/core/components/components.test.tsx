/*
 * Renders three components into a test DOM and checks what a customer reads or taps there: the
 * answers of a question, the deadline of a PIX payment and the masked number of a card.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { AppAlertDialog } from './AppAlertDialog'
import { CardLine } from './CardLine'
import { PixSteps } from './PixSteps'

// `screen` searches the whole document, so what one test leaves there could be found by the next.
afterEach(cleanup)

test('only the confirming button of a question says yes', async () => {
  const close = vi.fn()
  const onConfirm = vi.fn()
  render(<AppAlertDialog title="Excluir o cartão?" confirmLabel="Excluir" onConfirm={onConfirm} close={close} />)
  fireEvent.click(screen.getByText('Cancelar'))
  expect(close).toHaveBeenLastCalledWith(false)
  expect(onConfirm).not.toHaveBeenCalled()
  fireEvent.click(screen.getByText('Excluir'))
  // The answer may come after the click has been handled. The last call so far was `close(false)`,
  // so it can't end the wait early.
  await vi.waitFor(() => expect(close).toHaveBeenLastCalledWith(true))
  expect(onConfirm).toHaveBeenCalledOnce()
})

test('the steps of a PIX say until when the customer can pay', () => {
  const { container } = render(<PixSteps code="000201" expiry="31/05/2026 14:30:00" />)
  expect(container.textContent).toContain('Pague até as 14:30 (horário de Brasília)')
  screen.getByText('000201')
})

test.each([{}, { text: 'Você pagará 3 x R$ 100,00' }, { isShort: true }])(
  'the row of a card with %j shows only its last digits',
  props => {
    const { container } = render(<CardLine brand="visa" name="Visa" number="4111222233334444" {...props} />)
    expect(container.textContent).toContain('**** 4444')
    // The mask alone proves little, because the full number could still stand elsewhere in the
    // row.
    expect(container.textContent).not.toMatch(/4111|2222|3333/)
  },
)
