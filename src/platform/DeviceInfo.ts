import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { isNativeApp } from './shell'
import { getInstallationId } from './storage'

const userAgent = globalThis.navigator?.userAgent ?? ''
const matchUserAgent = (pattern: RegExp) => pattern.exec(userAgent)?.[1]

/** This phone, as the list of a customer's sign-ins names it. */
export const DeviceInfo = {
  model: matchUserAgent(/Android [\d.]+; ([^;)]+)/) ?? matchUserAgent(/(iPhone|iPad)/) ?? 'Navegador',
  systemVersion: matchUserAgent(/(Android [\d.]+|OS [\d_]+ like Mac|Windows NT [\d.]+|Mac OS X [\d_.]+|Linux)/) ?? '',
  title: matchUserAgent(/((?:Edg|OPR|Firefox|CriOS|Chrome|Version)\/[\d.]+)/) ?? '',
  /** Another one on every installation, so that one customer's sign-out never ends another's. */
  deviceKey: getInstallationId('deviceKey'),

  /** In its shell the app knows the phone by name: the browser inside is nobody's. */
  async readPhone() {
    if (!isNativeApp) return
    const { Device } = await import('@capacitor/device')
    const { model, name, manufacturer, osVersion, androidSDKVersion } = await Device.getInfo()
    DeviceInfo.model = model
    DeviceInfo.title = name ?? manufacturer
    DeviceInfo.systemVersion = androidSDKVersion ? `SDK: ${androidSDKVersion} - Version: ${osVersion}` : osVersion
  },

  /** The public IPv4 address; null when the service doesn't tell it. */
  async getDeviceIP() {
    const answer = await get(Environment.urlPublicAddress, '/', { token: 'none', query: { format: 'json' }, timeout: 5000 })
    return answer.read().text('ip', null)
  },
}
