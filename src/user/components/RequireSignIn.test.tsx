/*
 * Puts one `RequireSignIn` through a series of account states and compares the text it shows. The
 * component stays mounted throughout, so the test also covers the change from one customer to
 * another.
 */
import { act, cleanup, render, screen } from '@testing-library/preact'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { UserController } from '#/user/controllers/UserController'
import { RequireSignIn } from './RequireSignIn'

afterEach(cleanup)

/**
 * `useState` keeps the code of the first render. If the content weren't created again for customer
 * 1006, it would still say 1001.
 */
const Orders = ({ code }: { code: number }) => <p>Pedidos de {useState(code)[0]}</p>

test('a customer never sees data of another one, nor an invitation to sign in while their record is loading', () => {
  const userController = new UserController()
  scope.userController = userController
  const { container } = render(
    <RequireSignIn title="Meus Pedidos" subject="Seus pedidos">
      {customer => <Orders code={customer.idClient} />}
    </RequireSignIn>,
  )
  const textFor = (state: Partial<UserController>) => {
    act(() => {
      // The three fields are reset first, so that nothing is left over from the previous state: `{
      // isLoading: true }` means loading without a user or failure.
      Object.assign(userController, { user: undefined, isLoading: false, failure: undefined }, state)
      userController.notifyListeners()
    })
    return container.textContent
  }
  const customer = (codCliente: number) => UserModel.fromJson({ codCliente })

  expect(textFor({ isLoading: true })).toBe('Meus Pedidos')
  expect(textFor({ user: customer(1001) })).toBe('Meus PedidosPedidos de 1001')
  // A reload with the customer already known keeps the content on screen instead of the
  // placeholders.
  expect(textFor({ user: customer(1001), isLoading: true })).toContain('Pedidos de 1001')
  expect(textFor({ user: customer(1006) })).toContain('Pedidos de 1006')
  expect(textFor({ failure: { reason: 'failing' } })).toContain('Não foi possível carregar a sua conta')
  expect(textFor({ failure: { reason: 'offline' } })).toContain('Sem internet')
  // `getByRole` throws if there is no such button, so this line is a check without `expect`.
  screen.getByRole('button', { name: 'RECARREGAR' })
  expect(textFor({})).toContain('Para visualizar seus pedidos e ter')
})
