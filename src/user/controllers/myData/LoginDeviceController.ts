import { scope } from '#/appConfig/scope'
import { Loaded } from '#/core/Loaded'
import { OurSnackbar } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { wait } from '#/platform/wait'
import { stack } from '#/routes/stack'
import { signOutEverywhere } from '#/user/controllers/devices'
import { endSession } from '#/user/controllers/endSession'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import { listLag } from '#/user/controllers/ownData'
import type { DeviceLoginModel } from '#/user/models/DeviceLoginModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

export class LoginDeviceController extends Loaded<DeviceLoginModel[]> {
  isDisconnecting = false

  constructor(readonly customer: number) {
    super(() => ClientRepository.getDevicesLogin(customer))
  }

  disconnect = ({ deviceKey }: DeviceLoginModel) =>
    this.during('isDisconnecting', async () => {
      if (deviceKey === DeviceInfo.deviceKey) return endSession()
      const notice = noticeForPresent()
      const isDone = await ClientRepository.deleteDeviceLogin(deviceKey).catch(() => false)
      const isListed = () => this.value?.some(device => device.deviceKey === deviceKey)
      // the list tells whether it was done; where it can't be read, a yes does
      await this.load()
      if (isDone && !this.failure && isListed()) {
        await wait(listLag)
        await this.load()
      }
      if (this.failure && isDone) this.value = this.value?.filter(device => device.deviceKey !== deviceKey)
      if (isListed()) notice(true, 'Falha ao realizar ação')
    })

  disconnectAll = async () => {
    const page = stack.top?.id
    const areAllOut = await signOutEverywhere(this.customer)
    // somebody else may have signed in here meanwhile
    if (scope.userController.code !== this.customer) return
    if (!areAllOut) {
      OurSnackbar.snackBarOf(true, 'Você saiu deste aparelho, mas não foi possível sair dos outros. Entre e tente novamente.')
    }
    await endSession(page)
  }
}
