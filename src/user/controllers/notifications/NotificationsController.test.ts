/*
 * Runs the inbox controller against the sandbox service and checks what the customer sees after
 * failed, lost and late answers. Both sides share one record: the tests change `ana`, and the
 * service answers from it. Each test opens an inbox of its own and then steers the answers with
 * `sandbox`, where `heal` lifts a setting before the next step.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { NotificationsController } from './NotificationsController'

const ana = findCustomer(1001)!
/**
 * Copied before any test runs, since marking and deleting change `ana.notifications` itself.
 * `beforeEach` copies it once more, so that this one stays intact.
 */
const allMessages = structuredClone(ana.notifications)

async function openInbox() {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  const controller = new NotificationsController(1001)
  // Creating the controller already starts the loading, so there is no promise to await, only the
  // result.
  await vi.waitFor(() => expect(controller.notifications).toHaveLength(allMessages.length))
  return controller
}

beforeEach(() => {
  ana.notifications = structuredClone(allMessages)
  snackbarMessage.value = undefined
})

test('a message counts as read only after the service has saved that, also on the account page', async () => {
  const controller = await openInbox()
  const [message] = controller.notifications
  sandbox.answer('PUT', 500)
  await controller.markAsRead(message!)
  expect(controller.notifications[0]!.readed).toBe(false)
  expect(scope.userController.user).toMatchObject({ unreadNotifications: 2 })

  sandbox.heal()
  // The same object as before: it must still be unread, or `markAsRead` would return at once
  // without sending.
  await controller.markAsRead(message!)
  expect(controller.notifications[0]!.readed).toBe(true)
  expect(scope.userController.user).toMatchObject({ unreadNotifications: 1 })
})

test('a deleted message disappears even if answers get lost, and the customer hears if it couldn’t be deleted', async () => {
  const controller = await openInbox()
  const [message] = controller.notifications
  sandbox.drop('DELETE')
  await controller.delete(message!)
  expect(controller.notifications).toHaveLength(allMessages.length)
  expect(snackbarMessage.value).toMatchObject({ isError: true })

  sandbox.heal()
  sandbox.answer('https://aux.sandbox/notifications', 404, {}) // a gateway answers like this while the service is down
  // Otherwise the notice of the first failure would satisfy the check below.
  snackbarMessage.value = undefined
  await controller.delete(message!)
  expect(controller.notifications).toHaveLength(allMessages.length)
  expect(snackbarMessage.value).toMatchObject({ isError: true })

  sandbox.heal()
  sandbox.lose('DELETE')
  // Not cleared again after this: the check at the end of the test covers the deletions in the
  // loop too.
  snackbarMessage.value = undefined
  await controller.delete(message!)
  expect(controller.notifications).toHaveLength(allMessages.length - 1)

  // the new list can't be loaded, or still contains the message
  for (const [status, body] of [
    [500, ''],
    [200, allMessages],
  ] as const) {
    sandbox.heal()
    sandbox.answer('GET https://aux.sandbox/notifications', status, body)
    const deleted = controller.notifications[0]!
    await controller.delete(deleted)
    // Looks for this one message, not at the length: the second answer, `allMessages`, brings back
    // those deleted earlier, and only the latest is filtered out.
    expect(controller.notifications).not.toContainEqual(deleted)
  }

  sandbox.heal()
  sandbox.lose('DELETE')
  sandbox.answer('GET https://aux.sandbox/notifications', 404, {}) // the service may also answer like this for an empty list
  await controller.deleteAll()
  expect(controller).toMatchObject({ notifications: [], failure: undefined, isDeleting: false })
  expect(snackbarMessage.value).toBeUndefined()
})

test('a message stays read if a list from before arrives late, and a new message appears all the same', async () => {
  const controller = await openInbox()
  const release = sandbox.hold('/notifications/user')
  void controller.refresh()
  const { id } = controller.notifications[0]!
  ana.notifications.push({ ...allMessages[0]!, _id: 'new' })
  // Awaited before the release, so it has to finish while the older list is still on its way.
  await controller.markAsRead(controller.notifications[0]!)
  await release()
  expect(controller.notifications.find(message => message.id === id)?.readed).toBe(true)
  expect(controller.notifications.map(message => message.id)).toContain('new')
})
