/*
 * Checks which phone a new card's form starts with: the user's landline if there is one, otherwise
 * the cell phone, otherwise an empty text.
 */
import { beforeEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { CardFormController } from './CardFormController'

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
})

test.each([
  ['the landline', { ddd: '11', phone: '33334444', dddCellPhone: '21', cellPhone: '987654321' }, '(11) 33334444'],
  ['the cell phone', { ddd: '11', phone: '', dddCellPhone: '21', cellPhone: '987654321' }, '(21) 987654321'],
  ['nothing without a number', { ddd: '11', phone: '', dddCellPhone: '11', cellPhone: '' }, ''],
])('the form for a new card fills in %s', (_, phones, expected) => {
  // The phones must be set before the form is created, because its constructor reads them.
  Object.assign(scope.userController.user!, phones)
  expect(new CardFormController().typed.phone).toBe(expected)
})
