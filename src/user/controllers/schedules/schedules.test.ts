/*
 * Runs the booking, moving and cancelling of a customer's appointments against the sandbox
 * service, together with the date and hour rules these depend on. Before each test a customer
 * signs in and `list` loads their appointments; the forms made by `openForm` work on that same
 * list. The tests then disturb single requests: `sandbox.answer` sets the reply, `lose` lets the
 * service do the work but loses its reply, `hold` delays the reply until it is released, and
 * `heal` ends the disturbance. What counts at the end is mostly the list after another `load`, not
 * only what the form returned.
 */
import { fireEvent, render, screen } from '@testing-library/preact'
import { createElement } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { formatDate } from '#/core/functions/dates'
import { OurSnackbar } from '#/core/OurSnackbar'
import { put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { DateDialog } from '#/user/components/schedules/DateDialog'
import { UserController } from '#/user/controllers/UserController'
import { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { getAvailableSchedules, getMySchedule } from '#/user/repository/schedules'
import { sandbox } from '#sandbox/index'
import { MySchedulesController } from './MySchedulesController'
import { NewScheduleController } from './NewScheduleController'

// Pauses end at once, so code that waits between two tries doesn't slow the tests down.
vi.mock('#/platform/wait', () => ({ wait: () => Promise.resolve() }))

let list: MySchedulesController
/**
 * Reads the list anew at each call, so a result taken before a `load` can be compared with one
 * taken after it.
 */
const getTimes = () => list.value!.map(({ day, start }) => `${day} ${start}`)
/**
 * The offset is part of the text so that the day doesn't depend on the machine's time zone:
 * midnight at -03:00 is still 7 May, 22:00, at -05:00.
 */
const wednesday = new Date('2030-05-08T00:00-03:00')
const sunday = new Date('2030-05-12T00:00-03:00')

/**
 * With a `schedule` the form moves that appointment, without one it books a new one. The hours
 * load in the background, so this waits until 11:00 is offered. It fails if 11:00 is taken on that
 * Wednesday.
 */
async function openForm(schedule?: ScheduleModel) {
  const controller = new NewScheduleController(list, 'Ferramentas elétricas', schedule)
  controller.selectDateAndLoadHours(wednesday)
  await vi.waitFor(() => expect(controller.hours.value).toContain('11:00'))
  return controller
}

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  list = new MySchedulesController(scope.userController.user!, '000')
  // Nobody calls `load` here: the new controller fetches the list itself, and the tests may use
  // `list.value!` only after that.
  await vi.waitFor(() => expect(list.value).toBeDefined())
})

test('an appointment without a readable hour is left out, the others are loaded', () => {
  // Other tests rely on these two entries when they take `list.value![1]` or a first and a second
  // appointment.
  expect(list.value).toHaveLength(2)
})

test('an empty list means that the customer has no appointments', async () => {
  sandbox.answer('/customer', 200, [])
  expect(await getMySchedule(1003)).toEqual({ value: [] })
})

test('nothing is booked without an hour, and nothing is booked twice if the answer is lost', async () => {
  const notices = vi.spyOn(OurSnackbar, 'snackBarOf')
  const before = getTimes().length
  const controller = await openForm()
  expect(await controller.getSaveSchedule()).toBe(false)
  // The first argument of `snackBarOf` is true for an error and false for a success, as in the
  // notice about a removal further down.
  expect(notices).toHaveBeenLastCalledWith(true, 'Selecione um dos horários disponíveis')

  controller.selectHour('10:00')
  sandbox.lose('POST')
  // The second call starts while the first is still running. It is ignored and gives undefined,
  // which differs from false, the result of a failed try.
  expect(await Promise.all([controller.getSaveSchedule(), controller.getSaveSchedule()])).toEqual([true, undefined])
  await list.load()
  expect(getTimes()).toHaveLength(before + 1)
  expect(getTimes()).toContain('2030-05-08 10:00')
})

test('a refused second try succeeds if the first one has arrived, but fails if another appointment has that hour', async () => {
  const controller = await openForm()
  controller.selectHour('14:00')
  sandbox.lose('POST https://schedules.sandbox/meet')
  // With the list failing too, the form can't find out whether 14:00 was booked, so the first try
  // has to count as failed.
  sandbox.answer('/customer', 500)
  expect(await controller.getSaveSchedule()).toBe(false)
  sandbox.heal()
  expect(await controller.getSaveSchedule()).toBe(true)

  const otherForm = await openForm(list.value![1])
  otherForm.selectHour('14:00')
  // This form moves an appointment that already existed. An entry at 14:00 is therefore no proof
  // of its success, because it belongs to the booking made above.
  expect(await otherForm.getSaveSchedule()).toBe(false)
  await list.load()
  const booked = list.value!.find(({ day, start }) => `${day} ${start}` === '2030-05-08 14:00')!
  sandbox.lose('DELETE')
  sandbox.answer('/customer', 500)
  await list.deleteMySchedule(booked)
  sandbox.heal()
  const notices = vi.spyOn(OurSnackbar, 'snackBarOf')
  // The first removal took effect unnoticed, so the service has nothing left to remove now. The
  // customer must still read that it worked.
  await list.deleteMySchedule(booked)
  expect(notices).toHaveBeenLastCalledWith(false, 'Agendamento removido com sucesso')
})

test.each([
  [201, ''],
  [204, ''],
  [200, {}],
  [201, { results: { idMeet: 'new' } }],
])('the answer %i %j to a booking means that it is done', async (status, body) => {
  const controller = await openForm()
  controller.selectHour('11:00')
  sandbox.answer('POST https://schedules.sandbox/meet', status, body)
  // The list can't confirm anything here, so the result true must come from the answer to the
  // booking alone, even if its body is empty or has no status.
  sandbox.answer('/customer', 500)
  expect(await controller.getSaveSchedule()).toBe(true)
})

test('if the answer to a booking contains an unknown status, the list of appointments decides', async () => {
  const controller = await openForm()
  controller.selectHour('11:00')
  sandbox.answer('POST https://schedules.sandbox/meet', 200, { results: { status: 'W' } })
  // The reply was set by the test and nothing was booked. The list has no appointment at 11:00, so
  // the try fails until the list below shows one.
  expect(await controller.getSaveSchedule()).toBe(false)
  sandbox.answer('/customer', 200, {
    results: { horarios: [{ idMeet: 'new', data: '2030-05-08', inicio: '11:00', fim: '11:30' }] },
  })
  expect(await controller.getSaveSchedule()).toBe(true)
})

// A list answered with 204 is empty, which proves the removal even after an error. A 404 is
// weaker: it counts as an empty list after a lost answer or a refusal, but not after a 404 or 500
// to the removal itself.
test.each<[string, number, boolean, () => void]>([
  ['a gateway’s "not found"', 404, false, () => sandbox.answer('DELETE', 404, {})],
  ['an error', 404, false, () => sandbox.answer('DELETE', 500)],
  ['an error', 204, true, () => sandbox.answer('DELETE', 500)],
  ['no answer', 404, true, () => sandbox.lose('DELETE')],
  ['a refusal after a lost try', 404, true, () => sandbox.answer('DELETE', 200, { results: { status: 'false' } })],
])('the removal of an appointment gets %s and the list a %i: it is gone: %s', async (_, listStatus, isGone, answerRemoval) => {
  answerRemoval()
  sandbox.answer('/customer', listStatus, {})
  const talk = list.value!.at(-1)!
  await list.deleteMySchedule(talk)
  expect(list.value!.includes(talk)).toBe(!isGone)
})

test.each([
  ['another hour', wednesday, '15:00', '2030-05-08 15:00'],
  ['the same hour of another day', new Date('2030-05-09T00:00-03:00'), '09:00', '2030-05-09 09:00'],
  ['another hour, in a new form', wednesday, '10:30', '2030-05-08 10:30'],
])(
  'if the answer to a booking is lost, the next try with %s moves that appointment and books no second one',
  async (name, day, hour, booked) => {
    const before = getTimes()
    const controller = await openForm()
    controller.selectHour('09:00')
    sandbox.lose('POST https://schedules.sandbox/meet')
    sandbox.answer('/customer', 500)
    expect(await controller.getSaveSchedule()).toBe(false)
    sandbox.heal()
    // The row's name decides which form is used, so keep "new form" in it. A new form knows
    // nothing of the lost try by itself, so that knowledge must outlive the first form.
    const next = name.includes('new form') ? await openForm() : controller
    next.selectDateAndLoadHours(day)
    // The hour must be selected after the day, because a change of the day clears it.
    next.selectHour(hour)
    expect(await next.getSaveSchedule()).toBe(true)
    await list.load()
    // For the first row, a second booking would give both 09:00 and 15:00 here instead of 15:00
    // alone.
    expect(getTimes().filter(time => !before.includes(time))).toEqual([booked])
  },
)

test('moving an appointment keeps notes that the specialist has added since it was loaded', async () => {
  const [talk] = list.value!
  const written = { ...talk, data: `${talk!.day} ${talk!.start}:00`, category: 'Solda', notes: 'Trazer a serra' }
  // the stand-in service accepts a note only together with a new hour
  const note = (data: string) =>
    put(Environment.urlSchedules, `/meet/${talk!.idMeet}/update`, { ...written, data }).then(answer => answer.isOk)
  // Changes the appointment behind the back of `list`: `talk` still has the old hour and lacks the
  // note. Saving the form must not write this old copy over the note.
  expect(await note('2030-05-08 15:30:00')).toBe(true)
  const controller = await openForm(talk)
  controller.selectHour('14:30')
  expect(await controller.getSaveSchedule()).toBe(true)
  await list.load()
  expect(list.value!.find(({ idMeet }) => idMeet === talk!.idMeet)).toMatchObject({ start: '14:30', notes: 'Trazer a serra' })
})

test('an hour that somebody else has just booked is no longer offered', async () => {
  // Both forms load their hours before either of them books, so both offer 15:30.
  const [form, otherForm] = [await openForm(), await openForm()]
  for (const controller of [form, otherForm]) controller.selectHour('15:30')
  expect(await otherForm.getSaveSchedule()).toBe(true)
  await list.load()
  form.schedulesController.value = list.value
  expect(await form.getSaveSchedule()).toBe(false)
  // After the refusal the hour disappears and the choice is cleared, so the customer has to pick
  // another one.
  expect(form.hours.value).not.toContain('15:30')
  expect(form.selectedHour).toBe('')
})

test('only the chosen appointment is moved, and a refusal leaves it unchanged', async () => {
  const [first, second] = list.value!
  const controller = await openForm(second)
  controller.selectHour('16:00')
  expect(await controller.getSaveSchedule()).toBe(false)
  // The loaded appointment may change only after the service has accepted the move.
  expect(second!.start).toBe('10:00')

  controller.selectHour('11:00')
  expect(await controller.getSaveSchedule()).toBe(true)
  await list.load()
  // Looked up by `idMeet`, which stays the same when an appointment is moved, whereas its place in
  // the list may change.
  expect(list.value!.find(({ idMeet }) => idMeet === second!.idMeet)).toMatchObject({ day: '2030-05-08', start: '11:00' })
  expect(list.value!.find(({ idMeet }) => idMeet === first!.idMeet)).toMatchObject({ day: first!.day, start: first!.start })
})

test('the hours belong to the day that was chosen last, even if an earlier answer arrives later', async () => {
  const controller = new NewScheduleController(list, 'Ferramentas elétricas')
  const release = sandbox.hold('/meet/time')
  controller.selectDateAndLoadHours(wednesday)
  expect(controller.hours.value).toBeUndefined()
  controller.selectHour('09:00')
  controller.selectDateAndLoadHours(sunday)
  expect(controller.selectedHour).toBe('')
  // Sunday has no free hours. Its answer arrives while the one for Wednesday is still held back,
  // and without a check Wednesday's hours would then appear under Sunday.
  await vi.waitFor(() => expect(controller.hours.value).toEqual([]))
  await release()
  expect(controller.hours.value).toEqual([])
})

test('the calendar returns the tapped day in the shop’s time zone, not in the phone’s', () => {
  const close = vi.fn()
  render(createElement(DateDialog, { selected: wednesday, close }))
  fireEvent.click(screen.getByRole('button', { name: /sexta-feira, 10 de maio/ }))
  expect(formatDate(close.mock.calls[0]![0])).toBe('10/05/2030')
})

// São Paulo is three hours behind UTC, so the appointment lasts from 17:00Z to 17:30Z. The end
// doesn't belong to it: at exactly 17:30Z it is over.
test.each([
  ['2030-05-08T16:59:00Z', false],
  ['2030-05-08T17:01:00Z', true],
  ['2030-05-08T17:30:00Z', false],
])('at %s an appointment from 14:00 to 14:30 São Paulo time is taking place: %s', (now, isTakingPlace) => {
  vi.setSystemTime(now)
  const schedule = ScheduleModel.fromMap({ data: '2030-05-08', inicio: '14:00', fim: '14:30', status: 'W' })
  expect(schedule.isScheduleTime).toBe(isTakingPlace)
  // Gives the later tests the real clock back.
  vi.useRealTimers()
})

test.each([
  ['9:00', '9:30'],
  ['09:00:00', '09:30:00'],
  ['9:00:00', '9:30:00'],
])('an appointment from %s to %s has both hours in the form "09:00"', (inicio, fim) => {
  expect(ScheduleModel.fromMap({ data: '2030-05-08', inicio, fim })).toMatchObject({ start: '09:00', end: '09:30' })
})

test('free hours lose their seconds, because the request for an appointment adds them', async () => {
  sandbox.answer('/meet/time', 200, { results: { horarios: ['09:00:00', '14:30'] } })
  // "14:30" must stay whole, so the seconds can't be removed by cutting three characters off each
  // hour.
  expect(await getAvailableSchedules('2030-05-08')).toEqual({ value: ['09:00', '14:30'] })
})

test('a cancelled appointment disappears even if the list can’t be loaded again', async () => {
  const talk = list.value!.at(-1)!
  sandbox.drop('/customer')
  await list.deleteMySchedule(talk)
  expect(list.value).not.toContain(talk)
})

test('a cancelled appointment doesn’t come back with a late answer to an earlier request', async () => {
  const talk = list.value!.at(-1)!
  const release = sandbox.hold('/customer')
  // Not awaited, because this request can't finish before `release` is called.
  void list.refresh()
  await list.deleteMySchedule(talk)
  await release()
  // The outdated answer is ignored, but the loading flag must still be cleared.
  expect(list).toMatchObject({ value: expect.not.arrayContaining([talk]), isLoading: false })
})
