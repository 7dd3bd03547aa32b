/*
 * Checks that the functions which change device sign-ins and notifications report success in the
 * same way, by running each against the same simulated answers.
 */
import { expect, test } from 'vitest'
import { sandbox } from '#sandbox/index'
import { deleteAllDevicesLogin, deleteDeviceLogin, recordDeviceLogin } from './devices'
import { deleteAllNotifications, deleteNotification, readNotification, saveNotification } from './notifications'

const changes = {
  recordDeviceLogin: () => recordDeviceLogin(1001),
  deleteDeviceLogin: () => deleteDeviceLogin('old-1001'),
  deleteAllDevicesLogin: () => deleteAllDevicesLogin(1001),
  readNotification: () => readNotification(1001, 'recado-1'),
  deleteNotification: () => deleteNotification('recado-1'),
  deleteAllNotifications: () => deleteAllNotifications(1001),
  saveNotification: () => saveNotification(1001, 'Olá', 'Aviso'),
}

// A success status alone isn't enough: 200 with `response: false` counts as unconfirmed, while 204
// with an empty body counts as confirmed.
test.each<[number, unknown, boolean]>([
  [200, '', true],
  [200, { response: false }, false],
  [201, '', true],
  [202, '', true],
  [204, '', true],
  [302, '', false],
  [404, '', false],
  [500, '', false],
])('the status %i with the body %j confirms a change: %s', async (status, body, isConfirmed) => {
  sandbox.answer('aux.sandbox', status, body)
  // The name is compared along with the result, so a failure shows which function caused it.
  for (const [name, send] of Object.entries(changes)) expect([name, await send()]).toEqual([name, isConfirmed])
})

test('no request signs out a device without a key, because it could end the sign-ins on all devices', async () => {
  // Every DELETE would get a 200, so the false below can't come from a refusal by the service.
  sandbox.answer('DELETE', 200)
  expect(await deleteDeviceLogin('')).toBe(false)
})
