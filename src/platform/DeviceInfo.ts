import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { isNativeApp } from './shell'
import { getOrCreateInstallationId } from './storage'

const userAgent = globalThis.navigator?.userAgent ?? ''
const findInUserAgent = (pattern: RegExp) => userAgent.match(pattern)?.[1]

/** Describes this phone for the list of devices on which a customer is signed in. */
export const DeviceInfo = {
  model: findInUserAgent(/Android [\d.]+; ([^;)]+)/) ?? findInUserAgent(/(iPhone|iPad)/) ?? 'Navegador',
  systemVersion: findInUserAgent(/(Android [\d.]+|OS [\d_]+ like Mac|Windows NT [\d.]+|Mac OS X [\d_.]+|Linux)/) ?? '',
  title: findInUserAgent(/((?:Edg|OPR|Firefox|CriOS|Chrome|Version)\/[\d.]+)/) ?? '',
  /** Random for each installation, so that signing out one phone never signs out another. */
  deviceKey: getOrCreateInstallationId('deviceKey'),

  /**
   * In the installed app, replaces `model`, `title` and `systemVersion` with the phone's own values, which are more exact than
   * those in the user agent.
   */
  async loadDeviceDetails() {
    if (!isNativeApp) return
    const { Device } = await import('@capacitor/device')
    const { model, name, manufacturer, osVersion, androidSDKVersion } = await Device.getInfo()
    DeviceInfo.model = model
    DeviceInfo.title = name ?? manufacturer
    DeviceInfo.systemVersion = androidSDKVersion ? `SDK: ${androidSDKVersion} - Version: ${osVersion}` : osVersion
  },

  /** Returns the phone's public IPv4 address, or null if the answer doesn't contain it. Throws if no answer comes. */
  async getDeviceIP() {
    const answer = await get(Environment.urlPublicAddress, '/', { token: 'none', query: { format: 'json' }, timeout: 5000 })
    return answer.read().text('ip', null)
  },
}
