import { render } from '@testing-library/preact'
import { expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { LoginController } from '#/user/controllers/login/LoginController'
import { UserController } from '#/user/controllers/UserController'
import { PasswordStep } from './PasswordStep'

test.each([
  ['529.982.247-25', false],
  ['ana@torvale.sandbox', true],
])('for an account found with %s, the page contains its e-mail only if that was typed', async (login, isTyped) => {
  scope.userController = new UserController()
  const controller = new LoginController('entry', () => {})
  await controller.findAccountsAndOpenStep(login)
  const { container } = render(<PasswordStep controller={controller} />)
  const pageTexts = [container.innerHTML, ...[...container.querySelectorAll('input')].map(({ value }) => value)]
  expect(pageTexts.some(text => text.includes('ana@torvale.sandbox'))).toBe(isTyped)
})
