/*
 * Follows the key field through a resend whose answer is held back, so that the moments before and
 * after the answer can be checked separately.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { LoginController } from '#/user/controllers/login/LoginController'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { AccessKeyStep } from './AccessKeyStep'

afterEach(cleanup)

test('a request for another key clears the old one at once, and keeps what the phone fills in before the answer', async () => {
  scope.userController = new UserController()
  const controller = new LoginController('entry', vi.fn())
  await controller.findAccountsAndOpenStep('bruno@torvale.sandbox')
  render(<AccessKeyStep controller={controller} />)
  const getField = () => screen.getByLabelText<HTMLInputElement>('Chave de 6 dígitos')
  // Five digits leave the key incomplete, so there is old text to clear.
  fireEvent.input(getField(), { target: { value: '11111' } })

  // The hold must come before the tap, or the answer could arrive before the checks below.
  const release = sandbox.hold('/cliente/chave-acesso')
  fireEvent.click(screen.getByText('Reenviar chave'))
  await waitFor(() => expect(getField().value).toBe(''))
  // The emptied field must not complain about missing digits, since the customer didn't delete
  // them.
  expect(screen.queryByText('Digite os 6 números da chave.')).toBeNull()
  fireEvent.input(getField(), { target: { value: '222222' } })
  await release()
  // Waits until the controller has finished with the answer. A second clearing at that point would
  // remove the new digits and fail the last check.
  await waitFor(() => expect(controller.isBusy).toBe(false))
  expect(getField().value).toBe('222222')
})
