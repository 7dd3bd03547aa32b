/*
 * Checks both ways of keeping the current main address in a selection: tapping its card again and
 * pressing the confirm button. Either must clear the simulated postal code at once, since nothing
 * is awaited after the click.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { AddressPage } from '#/user/pages/address/AddressPage'

vi.mock('#/routes/Menu', () => ({ Menu: () => null }))
afterEach(cleanup)

// The controls are looked up by functions because they exist only after rendering.
test.each([
  ['taps the main address again', () => screen.getByRole('radio', { checked: true })],
  ['confirms it', () => screen.getByRole('button', { name: 'Confirmar endereço' })],
])('the postal code of a freight simulation counts until the customer %s', async (_, getControl) => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  scope.userController.setZipCodeShippingSimulator('30130010')
  render(<AddressPage isSelection />)
  // Merely opening the list must not clear it.
  expect(scope.userController.zipCodeShippingSimulator).toBe('30130010')
  fireEvent.click(getControl())
  expect(scope.userController.zipCodeShippingSimulator).toBe('')
})
