import { Data } from '#/appConfig/Data'
import { del, get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { getPushToken } from '#/platform/push'
import { DeviceLoginModel } from '#/user/models/DeviceLoginModel'

/** The service's name for this app. Sign-ins on the store's site have another one. */
const appChannel = 'MOB'

/** Adds this phone to the list of devices on which the customer is signed in. Returns true if the service accepted it. */
export async function recordDeviceLogin(code: number) {
  const { model, systemVersion, deviceKey, title } = DeviceInfo
  const record = {
    codCli: String(code),
    channel: appChannel,
    platform: model, // the service expects the phone's model here
    version: systemVersion,
    deviceKey,
    title,
    ip: Data.deviceIp,
    tokenDevice: await getPushToken(),
  }
  const answer = await post(Environment.urlAux, '/login', record, { token: 'aux' })
  return answer.isSuccess
}

/**
 * Returns the `deviceKey` of each device on which the customer is signed in.
 *
 * - null: the service has no list for the customer, because none of their sign-ins was recorded.
 * - undefined: the list can't be read.
 */
export async function getDeviceKeys(code: number) {
  const { value: devices, failure } = await getDevicesLogin(code)
  if (failure?.reason === 'refused') return null // for example with "not found" (404)
  // If this phone's key isn't in the list, the app signs the customer out. An entry of the app without a key could be this phone's:
  // return undefined then, so that nobody is signed out by mistake. A sign-in on the store's site needs no key.
  const isKeyMissing = devices?.some(({ channel, deviceKey }) => channel === appChannel && !deviceKey)
  return isKeyMissing ? undefined : devices?.map(({ deviceKey }) => deviceKey)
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
  if (!deviceKey) return false // the address would name no device, and the service could take that for all of them
  const answer = await del(Environment.urlAux, path`/login/${deviceKey}`, { token: 'aux' })
  return answer.isSuccess
}

/** Signs the customer out on all devices. Returns true if the service has done so. */
export async function deleteAllDevicesLogin(customer: number) {
  const answer = await del(Environment.urlAux, path`/login/${customer}/all`, { token: 'aux' })
  return answer.isSuccess
}
