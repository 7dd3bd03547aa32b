/*
 * Tests that the state registration of a saved company can be pasted with dots.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { NewCompanyPage } from './NewCompanyPage'

afterEach(cleanup)

test('a state registration may be pasted with its dots', async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1002)
  render(<NewCompanyPage isEdit companyId={2001} />)
  // Waits for the field, which the form shows only while the controller's `hasStateRegistration`
  // is true.
  const field = await screen.findByLabelText<HTMLInputElement>('Inscrição estadual *')
  fireEvent.input(field, { target: { value: '110.042.490.115' } })
  expect(screen.queryByText(/A Inscrição Estadual/)).toBeNull()
  // The mask has dropped the three dots and kept the twelve digits.
  expect(field.value).toBe('110042490115')
})
