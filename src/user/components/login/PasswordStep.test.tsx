/*
 * Checks what PasswordStep gives away about an account and how it announces the wait after too
 * many wrong passwords. Each test first lets a real LoginController find the account, because the
 * step needs `controller.account` to render.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { LoginController } from '#/user/controllers/login/LoginController'
import { UserController } from '#/user/controllers/UserController'
import { PasswordStep } from './PasswordStep'

afterEach(cleanup)

test.each([
  ['529.982.247-25', false],
  ['ana@torvale.sandbox', true],
])('for an account found with %s, the page contains its e-mail only if that was typed', async (login, isTyped) => {
  scope.userController = new UserController()
  const controller = new LoginController('entry', () => {})
  await controller.findAccountsAndOpenStep(login)
  const { container } = render(<PasswordStep controller={controller} />)
  // The markup doesn't contain an input's current value, so the values are gathered separately.
  // Otherwise an address in the hidden user name field could go unnoticed.
  const pageTexts = [container.innerHTML, ...[...container.querySelectorAll('input')].map(({ value }) => value)]
  expect(pageTexts.some(text => text.includes('ana@torvale.sandbox'))).toBe(isTyped)
})

test('after five wrong passwords, a screen reader reads out once how long the customer has to wait', async () => {
  scope.userController = new UserController()
  const controller = new LoginController('entry', () => {})
  await controller.findAccountsAndOpenStep('ana@torvale.sandbox')
  const { container } = render(<PasswordStep controller={controller} />)
  fireEvent.input(screen.getByLabelText('Senha'), { target: { value: 'errada' } })
  for (let attempt = 1; attempt <= 5; attempt++) {
    // Checked before each of the five attempts, so a lock after the fourth or an earlier one would
    // fail here.
    expect(screen.queryByText(/Tente novamente/)).toBeNull()
    fireEvent.submit(container.querySelector('form')!)
    // Waits until the controller has finished, so that the next submit counts as an attempt of its
    // own.
    await vi.waitFor(() => expect(controller.isBusy).toBe(false))
  }
  // The parent is the status element that PasswordStep focuses. The focus makes a screen reader
  // read it out once, and `aria-live` has to be off so that the countdown doesn't repeat it.
  const notice = (await screen.findByText('Tente novamente em 60 segundos')).parentElement!
  await vi.waitFor(() => expect(document.activeElement).toBe(notice))
  expect(notice.getAttribute('aria-live')).toBe('off')
})
