/*
 * Checks that the hours of appointments carry a note about Brasília time only for customers in
 * another time zone. It looks at a booked appointment in the list first and then at the heading
 * above the free hours.
 */
import { act, cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { PageStack } from '#/routes/PageStack'
import { push, registerPage, replaceAll } from '#/routes/stack'
import { MySchedulesController } from '#/user/controllers/schedules/MySchedulesController'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { MyShedulesPage } from './MyShedulesPage'
import { NewSchedulePage } from './NewSchedulePage'

afterEach(cleanup)

// The offset is in minutes and positive west of UTC: 240 means UTC-4, one hour behind Brasília,
// and 180 means UTC-3, the same as Brasília, so no note is expected.
test.each([
  ['Manaus', 240, ' (horário de Brasília)'],
  ['São Paulo', 180, ''],
])('in %s, the hours of an appointment and the free ones have the right note', async (_, offset, note) => {
  // Patching the prototype affects every Date, so it has to happen before the page renders its
  // hours.
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(offset)
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  registerPage('MyShedulesPage', MyShedulesPage)
  registerPage('NewSchedulePage', NewSchedulePage)
  void replaceAll('MyShedulesPage', { id: '000' })
  render(<PageStack />)
  await screen.findByText(`10:00 às 10:30${note}`)

  // The answer must be in place before the booking page opens and asks for free hours.
  sandbox.answer('/meet/time', 200, { results: { horarios: ['14:00'] } })
  const controller = new MySchedulesController(scope.userController.user!, '000')
  act(() => void push('NewSchedulePage', { controller, description: 'Solda' }))
  const heading = await screen.findByRole('heading', { name: /^Sugestões/ })
  // The whole text is compared, so an unwanted note would fail the São Paulo case too.
  expect(heading.textContent).toBe(`Sugestões de horários${note}`)
})
