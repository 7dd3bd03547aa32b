import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { ScheduleModel } from '#/user/models/schedules/ScheduleModel'
import { sandbox } from '#sandbox/index'
import { MySchedulesController } from './MySchedulesController'
import { NewScheduleController } from './NewScheduleController'

vi.mock('#/platform/wait', () => ({ wait: () => Promise.resolve() }))

let list: MySchedulesController
const days = () => list.schedules.map(({ day, start }) => `${day} ${start}`)
const ready = (controller: { isLoading: boolean }) => vi.waitFor(() => expect(controller.isLoading).toBe(false))

async function booking(schedule?: ScheduleModel) {
  const controller = new NewScheduleController(list, 'Ferramentas elétricas', schedule)
  await ready(controller)
  // a Wednesday: somebody works
  controller.selectDate(new Date(2030, 4, 8))
  await ready(controller)
  return controller
}

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  list = new MySchedulesController(scope.userController.user!, '000')
  await ready(list)
})

test('an appointment without a readable hour is left out, the others are there', () => {
  expect(list.schedules).toHaveLength(2)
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
  await list.getMySchedules()
  expect(days()).toHaveLength(before + 1)
  expect(days()).toContain('2030-05-08 10:00')
})

test('the appointment that was tapped is moved; a refusal leaves it where it was', async () => {
  const [first, second] = list.schedules
  const controller = await booking(second)
  controller.selectHour('16:00')
  expect(await controller.getSaveSchedule()).toBe(false)
  expect(second!.start).toBe('10:00')

  controller.selectHour('11:00')
  expect(await controller.getSaveSchedule()).toBe(true)
  await list.getMySchedules()
  expect(list.schedules.find(({ idMeet }) => idMeet === second!.idMeet)).toMatchObject({ day: '2030-05-08', start: '11:00' })
  expect(list.schedules.find(({ idMeet }) => idMeet === first!.idMeet)).toMatchObject({ day: first!.day, start: first!.start })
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
