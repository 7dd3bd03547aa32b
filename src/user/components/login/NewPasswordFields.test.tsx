/*
 * Checks that both password fields keep their text if they are filled in the same moment, in the
 * two steps that use NewPasswordFields. One step keeps the passwords in the controller and the
 * other in local state, so each could lose one in its own way.
 */
import { act, cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { LoginController } from '#/user/controllers/login/LoginController'
import { UserController } from '#/user/controllers/UserController'
import { ChangePasswordStep } from './ChangePasswordStep'
import { CreateAccountStep } from './CreateAccountStep'

afterEach(cleanup)

test.each([
  ['a new account', CreateAccountStep, 'Senha'],
  ['a changed password', ChangePasswordStep, 'Nova senha'],
])('a password manager can fill in both password fields at once for %s', async (_, Step, label) => {
  scope.userController = new UserController()
  const controller = new LoginController('entry', vi.fn())
  // ChangePasswordStep names the account by this login. Without it, the step would read
  // `controller.account`, which this test doesn't set.
  controller.login = 'ana@torvale.sandbox'
  const { rerender } = render(<Step controller={controller} />)
  const fields = [label, 'Confirme senha'].map(name => screen.getByLabelText<HTMLInputElement>(name))
  // Both events fall into one `act`, so the second handler runs before the first change has been
  // rendered.
  await act(() => {
    for (const field of fields) {
      field.value = 'Bancada@77'
      field.dispatchEvent(new Event('input', { bubbles: true }))
    }
  })
  // CreateAccountStep reads its values from the controller, so it is rendered again before the
  // check.
  rerender(<Step controller={controller} />)
  expect(fields.map(({ value }) => value)).toEqual(['Bancada@77', 'Bancada@77'])
  expect(screen.queryByText('As senhas são diferentes!')).toBeNull()
})
