import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { PageStack } from '#/routes/PageStack'
import { push, registerPage, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { LoginPage } from './LoginPage'

afterEach(cleanup)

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

test('the first field shows a message only after "Continuar", until the next change', () => {
  scope.userController = new UserController()
  registerPage('LoginPage', LoginPage)
  void replaceAll('LoginPage')
  render(<PageStack />)
  const field = screen.getByLabelText('E-mail, CPF ou CNPJ')
  const getMessage = () => screen.queryByRole('alert')?.textContent
  const type = (value: string) => fireEvent.input(field, { target: { value } })
  const submit = () => fireEvent.click(screen.getByText('Continuar'))

  submit()
  expect(getMessage()).toBe('Preencha esse campo!')
  type('1')
  expect(getMessage()).toBeUndefined()
  submit()
  expect(getMessage()).toBe('CPF inválido.')
  type('11222333')
  expect(getMessage()).toBeUndefined()
})
