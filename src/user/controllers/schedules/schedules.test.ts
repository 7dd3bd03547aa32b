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
import { getMySchedule } from '#/user/repository/schedules'
import { sandbox } from '#sandbox/index'
import { MySchedulesController } from './MySchedulesController'
import { NewScheduleController } from './NewScheduleController'

vi.mock('#/platform/wait', () => ({ wait: () => Promise.resolve() }))

let list: MySchedulesController
const days = () => list.value!.map(({ day, start }) => `${day} ${start}`)
const wednesday = new Date('2030-05-08T00:00-03:00')
const sunday = new Date('2030-05-12T00:00-03:00')

async function booking(schedule?: ScheduleModel) {
  const controller = new NewScheduleController(list, 'Ferramentas elétricas', schedule)
  controller.selectDate(wednesday)
  await vi.waitFor(() => expect(controller.hours.value).toContain('11:00'))
  return controller
}

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  list = new MySchedulesController(scope.userController.user!, '000')
  await vi.waitFor(() => expect(list.value).toBeDefined())
})

test('an appointment without a readable hour is left out, the others are there', () => {
  expect(list.value).toHaveLength(2)
})

test('whoever has no talk may hear so by nothing but an empty list', async () => {
  sandbox.answer('/customer', 200, [])
  expect(await getMySchedule(1003)).toEqual({ value: [] })
})

test('without an hour nothing is booked; one that was booked is not booked again though its reply is lost', async () => {
  const notices = vi.spyOn(OurSnackbar, 'snackBarOf')
  const before = days().length
  const controller = await booking()
  expect(await controller.getSaveSchedule()).toBe(false)
  expect(notices).toHaveBeenLastCalledWith(true, 'Selecione um dos horários disponíveis')

  controller.selectHour('10:00')
  sandbox.lose('POST')
  expect(await Promise.all([controller.getSaveSchedule(), controller.getSaveSchedule()])).toEqual([true, undefined])
  await list.load()
  expect(days()).toHaveLength(before + 1)
  expect(days()).toContain('2030-05-08 10:00')
})

test('a second try that is refused because the first was heard is done; an hour that another talk has is not', async () => {
  const controller = await booking()
  controller.selectHour('14:00')
  sandbox.lose('POST https://schedules.sandbox/meet')
  sandbox.answer('/customer', 500)
  expect(await controller.getSaveSchedule()).toBe(false)
  sandbox.heal()
  expect(await controller.getSaveSchedule()).toBe(true)

  const other = await booking(list.value![1])
  other.selectHour('14:00')
  expect(await other.getSaveSchedule()).toBe(false)
  await list.load()
  const booked = list.value!.find(({ day, start }) => `${day} ${start}` === '2030-05-08 14:00')!
  sandbox.lose('DELETE')
  sandbox.answer('/customer', 500)
  await list.deleteMySchedule(booked)
  sandbox.heal()
  const notices = vi.spyOn(OurSnackbar, 'snackBarOf')
  await list.deleteMySchedule(booked)
  expect(notices).toHaveBeenLastCalledWith(false, 'Agendamento removido com sucesso')
})

test.each([
  ['another hour', wednesday, '15:00', '2030-05-08 15:00'],
  ['the same hour of another day', new Date('2030-05-09T00:00-03:00'), '09:00', '2030-05-09 09:00'],
  ['another hour, in a form that was opened anew', wednesday, '10:30', '2030-05-08 10:30'],
])('a talk whose answer was lost is moved by a next try at %s, not booked twice', async (name, day, hour, booked) => {
  const before = days()
  const controller = await booking()
  controller.selectHour('09:00')
  sandbox.lose('POST https://schedules.sandbox/meet')
  sandbox.answer('/customer', 500)
  expect(await controller.getSaveSchedule()).toBe(false)
  sandbox.heal()
  const next = name.includes('anew') ? await booking() : controller
  next.selectDate(day)
  next.selectHour(hour)
  expect(await next.getSaveSchedule()).toBe(true)
  await list.load()
  expect(days().filter(each => !before.includes(each))).toEqual([booked])
})

test('a talk that is moved keeps what the specialist has noted since it was read', async () => {
  const [talk] = list.value!
  const written = { ...talk, data: `${talk!.day} ${talk!.start}:00`, category: 'Solda', notes: 'Trazer a serra' }
  // the stand-in takes no note at the old hour
  const note = (data: string) =>
    put(Environment.urlSchedules, `/meet/${talk!.idMeet}/update`, { ...written, data }).then(answer => answer.isOk)
  expect(await note('2030-05-08 15:30:00')).toBe(true)
  const controller = await booking(talk)
  controller.selectHour('14:30')
  expect(await controller.getSaveSchedule()).toBe(true)
  await list.load()
  expect(list.value!.find(({ idMeet }) => idMeet === talk!.idMeet)).toMatchObject({ start: '14:30', notes: 'Trazer a serra' })
})

test('an hour that somebody else was quicker to book is no longer on offer', async () => {
  const [mine, other] = [await booking(), await booking()]
  for (const controller of [mine, other]) controller.selectHour('15:30')
  expect(await other.getSaveSchedule()).toBe(true)
  await list.load()
  mine.list.value = list.value
  expect(await mine.getSaveSchedule()).toBe(false)
  expect(mine.hours.value).not.toContain('15:30')
  expect(mine.selectedHour).toBe('')
})

test('the appointment that was tapped is moved; a refusal leaves it where it was', async () => {
  const [first, second] = list.value!
  const controller = await booking(second)
  controller.selectHour('16:00')
  expect(await controller.getSaveSchedule()).toBe(false)
  expect(second!.start).toBe('10:00')

  controller.selectHour('11:00')
  expect(await controller.getSaveSchedule()).toBe(true)
  await list.load()
  expect(list.value!.find(({ idMeet }) => idMeet === second!.idMeet)).toMatchObject({ day: '2030-05-08', start: '11:00' })
  expect(list.value!.find(({ idMeet }) => idMeet === first!.idMeet)).toMatchObject({ day: first!.day, start: first!.start })
})

test('only the hours of the day that is chosen last are offered', async () => {
  const controller = new NewScheduleController(list, 'Ferramentas elétricas')
  const release = sandbox.hold('/meet/time')
  controller.selectDate(wednesday)
  expect(controller.hours.value).toBeUndefined()
  controller.selectDate(sunday)
  await vi.waitFor(() => expect(controller.hours.value).toEqual([]))
  await release()
  expect(controller.hours.value).toEqual([])
})

test('the day that is tapped in the calendar is the shop’s, wherever the phone is', () => {
  const close = vi.fn()
  render(createElement(DateDialog, { selected: wednesday, close }))
  fireEvent.click(screen.getByRole('button', { name: /sexta-feira, 10 de maio/ }))
  expect(formatDate(close.mock.calls[0]![0])).toBe('10/05/2030')
})

test.each([
  ['2030-05-08T16:59:00Z', false],
  ['2030-05-08T17:01:00Z', true],
  ['2030-05-08T17:30:00Z', false],
])('at %s a talk at 14:00 of the store’s clock begins: %s', (now, begins) => {
  vi.setSystemTime(now)
  const schedule = ScheduleModel.fromMap({ data: '2030-05-08', inicio: '14:00', fim: '14:30', status: 'W' })
  expect(schedule.isScheduleTime).toBe(begins)
  vi.useRealTimers()
})

test('a cancelled talk leaves the page, though the list can’t be read anew', async () => {
  const talk = list.value!.at(-1)!
  sandbox.drop('/customer')
  await list.deleteMySchedule(talk)
  expect(list.value).not.toContain(talk)
})
