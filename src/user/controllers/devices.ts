import { oneByOne } from '#/core/functions/oneByOne'
import * as Devices from '#/user/repository/devices'

// The places where customers are signed in. A new one is listed after what is still being struck off, or it would go as well.

const inTurn = oneByOne()

export const listDevice = (code: number) => inTurn(() => Devices.saveDeviceLogin(code))
export const strikeOffDevice = (deviceKey: string) => inTurn(() => Devices.deleteDeviceLogin(deviceKey))
export const strikeOffAllDevices = (code: number) => inTurn(() => Devices.deleteAllDevicesLogin(code))
