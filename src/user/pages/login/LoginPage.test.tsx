import { act, render } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { PageStack } from '#/routes/PageStack'
import { push, registerPage, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { LoginPage } from './LoginPage'

test.each([
  ['is replaced by the next step of the purchase', false, ['CartPage', 'OrderSelectDeliveryPage']],
  ['only closes if another page was opened over it', true, ['CartPage', 'SearchPage']],
])('after a sign-in, the page %s', async (_, isCovered, expected) => {
  scope.userController = new UserController()
  for (const name of ['CartPage', 'OrderSelectDeliveryPage', 'SearchPage'] as const) registerPage(name, () => <p>{name}</p>)
  registerPage('LoginPage', LoginPage)
  void replaceAll('CartPage')
  render(<PageStack />)
  act(() => void push('LoginPage', { next: 'OrderSelectDeliveryPage' }))
  if (isCovered) act(() => void push('SearchPage'))
  act(() => {
    scope.userController.user = UserModel.fromJson({ codCliente: 1001 })
    scope.userController.notifyListeners()
  })
  await vi.waitFor(() => expect(stack.entries.map(({ name }) => name)).toEqual(expected))
})
