/*
 * Runs `LoginDeviceController` against the sandbox service and checks the device list, the
 * message, the signed-in customer and the open page when requests fail or are delayed. `drop`
 * keeps a request from reaching the service, `lose` lets the service act but loses its answer, and
 * `hold` delays it until `release` is called. The tests share state: the first one creates the
 * `scope.userController` on which the later ones sign in, so their order matters.
 */
import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import * as waiting from '#/platform/wait'
import { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import { push, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { getDeviceKeys } from '#/user/repository/devices'
import { sandbox } from '#sandbox/index'
import { LoginDeviceController } from './LoginDeviceController'

test('a device stays on the list until the service has removed it', async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  // Each attempt makes a new controller and so loads the list afresh, until it contains three
  // devices.
  await vi.waitFor(async () => {
    const controller = new LoginDeviceController(1001)
    await vi.waitFor(() => expect(controller.isLoading).toBe(false))
    expect(controller.value).toHaveLength(3)
  })
  const controller = new LoginDeviceController(1001)
  await vi.waitFor(() => expect(controller.value).toHaveLength(3))
  const computer = controller.value!.find(({ channel }) => channel === 'WEB')!

  sandbox.drop('DELETE')
  await controller.signOutDevice(computer)
  expect(controller.value).toContainEqual(computer)
  expect(snackbarMessage.value).toMatchObject({ isError: true, text: 'Falha ao realizar ação' })

  sandbox.heal()
  // This time the service does remove the device. The list that is loaded afterwards shows this,
  // so two of the three devices remain although no answer has confirmed it.
  sandbox.lose('DELETE')
  await controller.signOutDevice(computer)
  expect(controller.value).toHaveLength(2)
})

test('if the list still contains a device that was removed, it is loaded again', async () => {
  await scope.userController.signIn(1001)
  const controller = new LoginDeviceController(1001)
  await vi.waitFor(() => expect(controller.value?.length).toBeGreaterThan(1))
  const other = controller.value!.find(({ deviceKey }) => deviceKey !== DeviceInfo.deviceKey)!
  // An error from the test before may still be here, and would fail the check for undefined below.
  snackbarMessage.value = undefined
  sandbox.answer('/devices', 200, controller.value)
  // The mocked waits end at once. The first leaves the outdated list in place and the second heals
  // the sandbox, so one reload isn't enough: giving up early would show an error.
  const lag = vi
    .spyOn(waiting, 'wait')
    .mockResolvedValueOnce()
    .mockImplementation(async () => sandbox.heal())
  await controller.signOutDevice(other)
  lag.mockRestore()
  expect([controller.value!.includes(other), snackbarMessage.value]).toEqual([false, undefined])
})

test('somebody who signs in while the last customer is being signed out everywhere stays signed in', async () => {
  const { userController } = scope
  const controller = new LoginDeviceController(1001)
  // While this request is held, customer 1003 signs in. The controller must then notice that the
  // current customer is no longer its own 1001, and leave the new sign-in alone.
  const release = sandbox.hold('/all')
  const isDone = controller.signOutAllDevices()
  await userController.signIn(1003)
  await release()
  await isDone
  expect(userController.user).toMatchObject({ idClient: 1003 })
})

const failureNotice = expect.objectContaining({ text: expect.stringMatching(/mas não foi possível sair dos outros/) })

// In both cases the customer is signed out on this phone. Only the message differs.
test.each([
  ['hears that the service has refused to', () => sandbox.answer('/all', 200, { response: false }), failureNotice],
  ['gets no error if only the answers got lost when the service was to', () => sandbox.lose('/all'), undefined],
])('a customer %s sign them out on the other phones', async (_, fail, notice) => {
  scope.navigatorState = new NavigatorStateKVO()
  await scope.userController.signIn(1001)
  // The sign-in may finish before the service knows this device, so wait for its key.
  await vi.waitFor(async () => expect(await getDeviceKeys(1001)).toContain(DeviceInfo.deviceKey))
  snackbarMessage.value = undefined
  fail()
  await new LoginDeviceController(1001).signOutAllDevices()
  expect([snackbarMessage.value, scope.userController.user]).toEqual([notice, undefined])
})

test('a customer who opens another page while they are being signed out everywhere stays on it', async () => {
  await scope.userController.signIn(1001)
  void push('MyDataPage')
  const controller = new LoginDeviceController(1001)
  // The controller has noted the page of the tap, `MyDataPage`, before this request. The page
  // pushed during the delay is a different one, so the account page must not replace it.
  const release = sandbox.hold('/all')
  const isDone = controller.signOutAllDevices()
  void push('ProductDetailPage', { productId: 1001 })
  await release()
  await isDone
  expect(scope.userController.user).toBeUndefined()
  expect(stack.top?.name).toBe('ProductDetailPage')
})
