import { Data } from '#/appConfig/Data'
import { del, get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { getPushToken } from '#/platform/push'
import { DeviceLoginModel } from '#/user/models/DeviceLoginModel'

/** Adds this phone to the list of devices on which the customer is signed in. Returns true if the service accepted it. */
export async function saveDeviceLogin(code: number) {
  const { model, systemVersion, deviceKey, title } = DeviceInfo
  const record = {
    codCli: String(code),
    channel: 'MOB',
    platform: model,
    version: systemVersion,
    deviceKey,
    title,
    ip: Data.deviceIp,
    tokenDevice: await getPushToken(),
  }
  return (await post(Environment.urlAux, '/login', record, { token: 'aux' })).isOk
}

/** Returns the keys of all devices on which the customer is signed in, or undefined if the list can't be read. */
export async function getDeviceKeys(code: number) {
  const keys = (await getDevicesLogin(code)).value?.map(({ deviceKey }) => deviceKey)
  // an entry without a key may be this phone, which is signed out if it isn't on the list
  return keys?.every(Boolean) ? keys : undefined
}

/** Returns all devices on which the customer is signed in. This phone is one, so an answer without a list is a failure. */
export const getDevicesLogin = (code: number) =>
  toResult(get(Environment.urlAux, path`/login/${code}/devices`, { token: 'aux' }), answer =>
    answer.isEmpty ? undefined : answer.parseList(undefined, DeviceLoginModel.fromJson),
  )

/** Returns true if the service has signed the device out. */
export async function deleteDeviceLogin(deviceKey: string) {
  return (await del(Environment.urlAux, path`/login/${deviceKey}`, undefined, { token: 'aux' })).isOk
}

/** Returns true if the service has signed all devices out. */
export async function deleteAllDevicesLogin(code: number) {
  return (await del(Environment.urlAux, path`/login/${code}/all`, undefined, { token: 'aux' })).isOk
}
