/*
 * Renders the content of an order page for customer 1001 in six sessions and checks whether it can
 * be seen. The last three have a customer code but no record, and there `worksOffline` and the
 * code decide.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { RequireOrderOwner } from './RequireOrderOwner'

afterEach(cleanup)

const customer = (codCliente: number) => ({ user: UserModel.fromJson({ codCliente }) })

test.each([
  ['the customer who opened the page sees it', customer(1001), false, true],
  ['another customer doesn’t see it', customer(1002), true, false],
  ['a guest doesn’t see it', {}, true, false],
  ['without network, the customer doesn’t see a page that needs it', { hasLoadFailed: true, code: 1001 }, false, false],
  ['without network, the customer sees a page that works offline', { hasLoadFailed: true, code: 1001 }, true, true],
  ['without network, another customer doesn’t see it', { hasLoadFailed: true, code: 1002 }, true, false],
])('%s', (_, session, worksOffline, isShown) => {
  // No real controller is built: the prototype has just an `addListener` whose result does
  // nothing, and the case's fields are the whole state.
  scope.userController = Object.assign(Object.create({ addListener: () => () => {} }), session)
  render(
    <RequireOrderOwner customer={1001} worksOffline={worksOffline}>
      o código
    </RequireOrderOwner>,
  )
  expect(screen.queryByText('o código') !== null).toBe(isShown)
})
