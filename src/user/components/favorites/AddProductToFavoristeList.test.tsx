/*
 * Opens the dialog while the request for the lists is held back or failing, and checks what it
 * shows and when it closes. The dialog and the tests share the favourites controller in `scope`,
 * which is created anew before each test together with a signed-in customer.
 */
import { act, render, screen } from '@testing-library/preact'
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { ana, drill } from '#/checkout/controllers/fixtures'
import { snackbarMessage } from '#/core/OurSnackbar'
import { FavoritesController, getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { UserController } from '#/user/controllers/UserController'
import { getFavoriteLists } from '#sandbox/favorites/lists'
import { sandbox } from '#sandbox/index'
import { AddProductToFavoristeList } from './AddProductToFavoristeList'

const close = vi.fn()

// The user is set directly instead of through a sign-in, so the listeners must be notified by
// hand.
beforeEach(() => {
  scope.userController = new UserController()
  scope.favoritesController = new FavoritesController()
  scope.userController.user = ana
  scope.userController.notifyListeners()
})

function openDialog() {
  // The request starts here, before the dialog renders, and the dialog receives its promise. A
  // count other than 0 enables the dialog, and a falsy one closes it with the `failure` text.
  const expected = { count: getFavoritesController().getFavoritesListProduct(drill), failure: 'Falha' }
  render(<AddProductToFavoristeList title="Listas" expected={expected} onUpdate={async () => true} close={close} />)
}

test('the dialog opens before its lists have loaded, and doesn’t show those of the product before', async () => {
  // Fills the controller with lists first. Without them, there would be no checkboxes to hide, and
  // the check below would pass for the wrong reason.
  await getFavoritesController().getFavoriteListCart()
  const release = sandbox.hold('/favoritos/listas/cliente/')
  openDialog()
  expect(screen.queryAllByRole('checkbox')).toEqual([])
  expect(screen.getByRole('button', { name: 'Atualizar' })).toHaveProperty('disabled', true)
  // Releasing inside `act` lets the state change reach the page before the next line, which reads
  // the checkboxes without waiting.
  await act(release)
  expect(screen.getAllByRole('checkbox')).toHaveLength(getFavoriteLists(ana.idClient).length)
  expect(close).not.toHaveBeenCalled()
})

test('if the lists can’t be loaded, the dialog closes with a notice', async () => {
  sandbox.answer('/favoritos/listas/cliente/', 500)
  openDialog()
  await vi.waitFor(() => expect(close).toHaveBeenCalled())
  expect(snackbarMessage.value?.text).toBe('Falha')
})
