import { Data } from '#/appConfig/Data'
import { del, get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { getPushToken } from '#/platform/push'
import { DeviceLoginModel } from '#/user/models/DeviceLoginModel'

/** Adds this phone to the list of devices on which the customer is signed in. Returns true if the service accepted it. */
export async function recordDeviceLogin(code: number) {
  const { model, systemVersion, deviceKey, title } = DeviceInfo
  const record = {
    codCli: String(code),
    channel: 'MOB',
    platform: model, // the service expects the phone's model here
    version: systemVersion,
    deviceKey,
    title,
    ip: Data.deviceIp,
    tokenDevice: await getPushToken(),
  }
  const answer = await post(Environment.urlAux, '/login', record, { token: 'aux' })
  return answer.isOk
}

/** Returns the `deviceKey` of each device on which the customer is signed in, or undefined if the list can't be read. */
export async function getDeviceKeys(code: number) {
  const { value: devices } = await getDevicesLogin(code)
  const keys = devices?.map(({ deviceKey }) => deviceKey)
  // If this phone's key isn't in the list, the app signs the customer out. An empty key could be this phone's: return undefined
  // then, so that nobody is signed out by mistake.
  const hasAllKeys = keys?.every(key => key !== '')
  return hasAllKeys ? keys : undefined
}

/** Returns all devices on which the customer is signed in. */
export const getDevicesLogin = (code: number) =>
  toResult(get(Environment.urlAux, path`/login/${code}/devices`, { token: 'aux' }), answer => {
    // An empty list is a valid answer: the customer was signed out on all devices. But without a list, as in a 404, nobody knows
    // the devices, so that counts as a failure.
    const hasList = !answer.hasFoundNothing
    return hasList ? answer.parseWholeList(DeviceLoginModel.fromJson) : undefined
  })

/** Signs a device out. Returns true if the service has done so. */
export async function deleteDeviceLogin(deviceKey: string) {
  const answer = await del(Environment.urlAux, path`/login/${deviceKey}`, { token: 'aux' })
  return answer.isOk
}

/** Signs the customer out on all devices. Returns true if the service has done so. */
export async function deleteAllDevicesLogin(customer: number) {
  const answer = await del(Environment.urlAux, path`/login/${customer}/all`, { token: 'aux' })
  return answer.isOk
}
