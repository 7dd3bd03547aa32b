import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { RequireOrderOwner } from './RequireOrderOwner'

afterEach(cleanup)

const customer = (codCliente: number) => ({ user: UserModel.fromJson({ codCliente }) })

test.each([
  ['its own customer', customer(1001), false, true],
  ['the next customer', customer(1002), true, false],
  ['a guest', {}, true, false],
  ['their phone without network', { hasLoadFailed: true, code: 1001 }, false, false],
  ['their phone without network, if it needs none', { hasLoadFailed: true, code: 1001 }, true, true],
  ['the phone of the next without network', { hasLoadFailed: true, code: 1002 }, true, false],
])('the page of an order on %s', (_, session, isComplete, isShown) => {
  scope.userController = Object.assign(Object.create({ addListener: () => () => {} }), session)
  render(
    <RequireOrderOwner customer={1001} worksOffline={isComplete}>
      o código
    </RequireOrderOwner>,
  )
  expect(screen.queryByText('o código') !== null).toBe(isShown)
})
