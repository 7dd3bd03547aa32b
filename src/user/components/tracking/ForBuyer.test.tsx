/*
 * Renders the content of an order page for customer 1001 in five sessions and checks whether it
 * can be seen. The session has to be in `scope` before the page renders.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { UserController } from '#/user/controllers/UserController'
import { ForBuyer } from './ForBuyer'

afterEach(cleanup)

const customer = (codCliente: number) => ({ user: UserModel.fromJson({ codCliente }) })

test.each([
  ['its own customer', customer(1001), false, true],
  ['the next customer', customer(1002), true, false],
  ['a guest', {}, true, false],
  ['a phone without network', { isOutOfReach: true }, false, false],
  ['a phone without network, if it needs none', { isOutOfReach: true }, true, true],
])('the page of an order on %s', (_, session, isComplete, isShown) => {
  // The case's fields overwrite those of a fresh controller, so `{}` leaves it as a guest.
  scope.userController = Object.assign(new UserController(), session)
  render(
    <ForBuyer customer={1001} isComplete={isComplete}>
      o código
    </ForBuyer>,
  )
  expect(screen.queryByText('o código') !== null).toBe(isShown)
})
