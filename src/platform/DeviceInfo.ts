import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { isNativeApp } from './shell'
import { getOrCreateInstallationId } from './storage'

const userAgent = globalThis.navigator?.userAgent ?? ''
const matchUserAgent = (pattern: RegExp) => pattern.exec(userAgent)?.[1]

/** Describes this phone for the list of devices on which a customer is signed in. */
export const DeviceInfo = {
  model: matchUserAgent(/Android [\d.]+; ([^;)]+)/) ?? matchUserAgent(/(iPhone|iPad)/) ?? 'Navegador',
  systemVersion: matchUserAgent(/(Android [\d.]+|OS [\d_]+ like Mac|Windows NT [\d.]+|Mac OS X [\d_.]+|Linux)/) ?? '',
  title: matchUserAgent(/((?:Edg|OPR|Firefox|CriOS|Chrome|Version)\/[\d.]+)/) ?? '',
  /** Random for each installation, so that signing out one phone never signs out another. */
  deviceKey: getOrCreateInstallationId('deviceKey'),

  /** Asks the phone itself in the installed app, because there the user agent describes only the web view. */
  async loadDeviceDetails() {
    if (!isNativeApp) return
    const { Device } = await import('@capacitor/device')
    const { model, name, manufacturer, osVersion, androidSDKVersion } = await Device.getInfo()
    DeviceInfo.model = model
    DeviceInfo.title = name ?? manufacturer
    DeviceInfo.systemVersion = androidSDKVersion ? `SDK: ${androidSDKVersion} - Version: ${osVersion}` : osVersion
  },

  /** Returns the public IPv4 address, or null if the answer doesn't contain it. */
  async getDeviceIP() {
    const answer = await get(Environment.urlPublicAddress, '/', { token: 'none', query: { format: 'json' }, timeout: 5000 })
    return answer.read().text('ip', null)
  },
}
