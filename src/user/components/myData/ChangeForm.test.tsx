/*
 * Sends a ChangeForm three times with different outcomes and then removes it from the page before
 * its timer ends. Fake timers make the delay before `onDone` testable without waiting.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { ChangeForm, type ChangeOutcome } from './ChangeForm'

afterEach(cleanup)

test('a successful change can’t be sent again, and `onDone` runs even if the customer has left the page', async () => {
  scope.userController = new UserController()
  vi.useFakeTimers()
  const outcomes: ChangeOutcome[] = ['errorInField', { isDone: false, message: 'Não' }, { isDone: true, message: 'Sim' }]
  // Each call takes the next outcome, so the order of the list has to match the three submits
  // below.
  const onSubmit = vi.fn(async () => outcomes.shift()!)
  const onDone = vi.fn()
  const { container, unmount } = render(
    <ChangeForm submitLabel="Salvar" onSubmit={onSubmit} onDone={onDone}>
      <input />
    </ChangeForm>,
  )
  const button = screen.getByRole<HTMLButtonElement>('button', { name: 'Salvar' })
  for (const isDisabled of [false, false, true]) {
    await act(async () => {
      fireEvent.submit(container.querySelector('form')!)
      // Advancing by 0 ms lets the pending promises settle without using up any of the delay.
      await vi.advanceTimersByTimeAsync(0)
    })
    expect(button.disabled).toBe(isDisabled)
  }
  unmount()
  // Shows that the timer runs `onDone`, and not the unmounting. The 3000 ms below match
  // `readingTime` in ChangeForm.
  expect(onDone).not.toHaveBeenCalled()
  vi.advanceTimersByTime(3000)
  expect(onDone).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
