import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { NotificationsController } from './NotificationsController'

const ana = findCustomer(1001)!
const before = structuredClone(ana.notifications)

async function inbox() {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  const controller = new NotificationsController(1001)
  await vi.waitFor(() => expect(controller.notifications).toHaveLength(before.length))
  return controller
}

beforeEach(() => {
  ana.notifications = structuredClone(before)
  snackbarMessage.value = undefined
})

test('a message counts as read once the service has it, for the account page too', async () => {
  const controller = await inbox()
  const [message] = controller.notifications
  sandbox.answer('PUT', 500)
  await controller.markAsRead(message!)
  expect(controller.notifications[0]!.readed).toBe(false)
  expect(scope.userController.user).toMatchObject({ unreadNotifications: 2 })

  sandbox.heal()
  await controller.markAsRead(message!)
  expect(controller.notifications[0]!.readed).toBe(true)
  expect(scope.userController.user).toMatchObject({ unreadNotifications: 1 })
})

test('a deleted message stays away, one that is still there is said to be', async () => {
  const controller = await inbox()
  const [message] = controller.notifications
  sandbox.drop('DELETE')
  await controller.delete(message!)
  expect(controller.notifications).toHaveLength(before.length)
  expect(snackbarMessage.value).toMatchObject({ isError: true })

  sandbox.heal()
  sandbox.lose('DELETE')
  snackbarMessage.value = undefined
  await controller.delete(message!)
  expect(controller.notifications).toHaveLength(before.length - 1)

  sandbox.heal()
  sandbox.answer('GET https://aux.sandbox/notifications', 500)
  await controller.delete(controller.notifications[0]!)
  expect(controller.notifications).toHaveLength(before.length - 2)

  sandbox.heal()
  await controller.deleteAll()
  expect(controller).toMatchObject({ notifications: [], failure: undefined, isDeleting: false })
  expect(snackbarMessage.value).toBeUndefined()
})
