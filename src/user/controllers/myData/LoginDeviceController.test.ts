import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { latestMessage } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { LoginDeviceController } from './LoginDeviceController'

test('a place stays on the list until the service has struck it off', async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  await vi.waitFor(async () => {
    const controller = new LoginDeviceController(1001)
    await vi.waitFor(() => expect(controller.isLoading).toBe(false))
    expect(controller.devices).toHaveLength(3)
  })
  const controller = new LoginDeviceController(1001)
  await vi.waitFor(() => expect(controller.devices).toHaveLength(3))
  const computer = controller.devices.find(({ channel }) => channel === 'WEB')!

  sandbox.drop('DELETE')
  await controller.disconnect(computer)
  expect(controller.devices).toContainEqual(computer)
  expect(latestMessage.value).toMatchObject({ isError: true, text: 'Falha ao realizar ação' })

  sandbox.heal()
  sandbox.lose('DELETE')
  await controller.disconnect(computer)
  expect(controller.devices).toHaveLength(2)

  sandbox.answer('/devices', 500)
  await controller.load()
  expect(controller).toMatchObject({ hasFailed: true, devices: [{}, {}] })
})
