/*
 * Tests the account page for a customer whose record is missing: which buttons they get, and what
 * happens to the focus when the record arrives. Each test puts a new `UserController` into the
 * shared `scope` before it renders the page.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { UserController } from '#/user/controllers/UserController'
import { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
import { sandbox } from '#sandbox/index'
import { MySpacePage } from './MySpacePage'

// The menu plays no part here, and its own buttons can't get in the way of the queries.
vi.mock('#/routes/Menu', () => ({ Menu: () => null }))

afterEach(cleanup)

/** Opens the page for a signed-in customer whose record can't be loaded. Returns the button that loads it again. */
async function openWithoutRecord() {
  // The customer's code has to be saved first, because `restoreSignIn` takes from it whose record
  // to load.
  await LoginSqlite.save(1001)
  sandbox.answer('/cliente/v2/1001', 500)
  scope.userController = new UserController()
  render(<MySpacePage />)
  await act(() => scope.userController.restoreSignIn())
  return screen.findByRole('button', { name: 'Recarregar' })
}

test('a customer whose record can’t be loaded can sign out, so that somebody else can sign in', async () => {
  await openWithoutRecord()
  fireEvent.click(screen.getByRole('button', { name: 'Sair' }))
  await screen.findByRole('button', { name: 'Entrar ou criar conta' })
  // The page may change before the saved code is deleted, so this waits for it.
  await vi.waitFor(async () => expect(await LoginSqlite.readCustomerCode()).toBeUndefined())
})

test('if the record loads by itself, the focus doesn’t move from "Recarregar" to "Sair"', async () => {
  const reload = await openWithoutRecord()
  reload.focus()
  const user = UserModel.fromJson({ codCliente: 1001 })
  // Sets the record and removes the failure in one step, as a successful load would.
  act(() => Object.assign(scope.userController, { user, failure: undefined }).notifyListeners())
  // "Recarregar" has to leave the page. If its element were reused for "Sair", the focus would
  // stay on it, and the next press of Enter would sign the customer out.
  expect(reload.isConnected).toBe(false)
  expect(document.activeElement).not.toBe(screen.getByRole('button', { name: 'Sair' }))
})

test('while the module for signing out can’t be loaded, the customer can only reload', () => {
  // The controller has a failure but no `code`, so the customer counts as signed in and yet can't
  // sign out.
  scope.userController = Object.assign(new UserController(), { failure: { reason: 'failing' } })
  render(<MySpacePage />)
  screen.getByRole('button', { name: 'Recarregar' })
  expect(screen.queryByRole('button', { name: /Sair|Entrar/ })).toBeNull()
})
