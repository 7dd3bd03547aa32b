/*
 * Checks both ways in which a `BusyButton` becomes busy: by the promise that its `onClick`
 * returns, and by the `isBusy` prop. In both cases a second tap must have no effect.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { BusyButton } from './BusyButton'

afterEach(cleanup)

test('a button ignores taps while its work runs, and works again afterwards', async () => {
  // Keeps the `resolve` function of each call, so that the test decides when the work ends.
  const finish: (() => void)[] = []
  const send = vi.fn(() => new Promise<void>(resolve => finish.push(resolve)))
  render(<BusyButton onClick={send}>Comprar</BusyButton>)
  const button = screen.getByRole('button', { name: 'Comprar' })

  fireEvent.click(button)
  fireEvent.click(button)
  expect(send).toHaveBeenCalledTimes(1)
  expect(button.getAttribute('aria-busy')).toBe('true')

  // `act` waits until the button has rendered its idle state, which follows the promise a little
  // later.
  await act(async () => finish[0]!())
  expect(button.getAttribute('aria-busy')).toBe('false')
  fireEvent.click(button)
  expect(send).toHaveBeenCalledTimes(2)
})

test('a busy submit button does not send the form again', () => {
  const onSubmit = vi.fn((event: { preventDefault: () => void }) => event.preventDefault())
  const form = (isBusy: boolean) => (
    <form onSubmit={onSubmit}>
      <BusyButton type="submit" isBusy={isBusy}>
        Salvar
      </BusyButton>
    </form>
  )
  const { rerender } = render(form(false))
  fireEvent.click(screen.getByRole('button'))
  rerender(form(true))
  // The button isn't `disabled`, so only its `preventDefault` stops this submission.
  fireEvent.click(screen.getByRole('button'))
  expect(onSubmit).toHaveBeenCalledTimes(1)
})
