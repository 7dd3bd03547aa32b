/*
 * Renders the whole page for a new address after a simulated freight calculation and counts the
 * buttons for saved addresses, so the route parameters are tested together with the form.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { NewAddressPage } from '#/user/pages/address/NewAddressPage'

afterEach(cleanup)

test.each([
  ['shows', 'the delivery step', { isDeliveryFlow: true }, 1],
  ['hides', 'the list of addresses to choose from', { isDeliveryFlow: true, fromAddressList: true }, 0],
  ['hides', 'the list in the customer’s account', {}, 0],
])(
  'after a freight simulation, the form %s the button for the saved addresses if it was opened from %s',
  async (_, _opener, params, buttonCount) => {
    scope.userController = new UserController()
    await scope.userController.signIn(1001)
    // The button needs a simulated postal code as well as the right opener, so it is set before
    // the page renders.
    scope.userController.setZipCodeShippingSimulator('30130010')
    render(<NewAddressPage {...params} />)
    // Throws if the form is absent, so an expected count of 0 can't pass on a page without a form.
    screen.getByRole('textbox', { name: /Nome do destinatário/ })
    expect(screen.queryAllByRole('button', { name: 'Escolher um endereço cadastrado' })).toHaveLength(buttonCount)
  },
)
