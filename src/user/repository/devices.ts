import { Data } from '#/appConfig/Data'
import { del, get, path, post, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { getPushToken } from '#/platform/push'
import { DeviceLoginModel } from '#/user/models/DeviceLoginModel'

/** Lists this phone among the places where the customer is signed in. Gives whether the service took it. */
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

/** The keys of all phones on which the customer is signed in; none when the service doesn't tell. */
export async function getDeviceKeys(code: number) {
  const keys = (await getDevicesLogin(code)).value?.map(({ deviceKey }) => deviceKey)
  // a list that can't be read ends nobody's sign-in
  return keys?.every(Boolean) ? keys : undefined
}

/** All places where the customer is signed in: this is one, so "there is none" tells nothing. */
export const getDevicesLogin = (code: number) =>
  toResult(get(Environment.urlAux, path`/login/${code}/devices`, { token: 'aux' }), answer =>
    answer.isEmpty ? undefined : answer.list(undefined, DeviceLoginModel.fromJson),
  )

/** Gives whether the service ended it. */
export async function deleteDeviceLogin(deviceKey: string) {
  return (await del(Environment.urlAux, path`/login/${deviceKey}`, undefined, { token: 'aux' })).isOk
}

/** Gives whether the service ended them. */
export async function deleteAllDevicesLogin(code: number) {
  return (await del(Environment.urlAux, path`/login/${code}/all`, undefined, { token: 'aux' })).isOk
}
