import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { endSession } from '#/user/controllers/endSession'
import type { DeviceLoginModel } from '#/user/models/DeviceLoginModel'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { signOutEverywhere } from './changes'

export class LoginDeviceController extends ChangeNotifier {
  devices: DeviceLoginModel[] = []
  isLoading = false
  hasFailed = false
  isDisconnecting = false

  constructor(readonly customer: number) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const devices = await ClientRepository.getDevicesLogin(this.customer).catch(() => undefined)
      this.hasFailed = !devices
      this.devices = devices ?? this.devices
    })

  disconnect = ({ deviceKey }: DeviceLoginModel) =>
    this.during('isDisconnecting', async () => {
      if (deviceKey === DeviceInfo.deviceKey) return endSession()
      await ClientRepository.deleteDeviceLogin(deviceKey).catch(() => undefined)
      // the list tells whether it was done
      await this.load()
      if (this.devices.some(device => device.deviceKey === deviceKey)) OurSnackbar.snackBarOf(true, 'Falha ao realizar ação')
    })

  disconnectAll = async () => {
    const areAllOut = await signOutEverywhere(this.customer)
    if (!areAllOut) {
      OurSnackbar.snackBarOf(true, 'Você saiu deste aparelho, mas não foi possível sair dos outros. Entre e tente novamente.')
    }
    await endSession()
  }
}
