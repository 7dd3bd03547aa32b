import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import { OurSnackbar } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { wait } from '#/platform/wait'
import { stack } from '#/routes/stack'
import { listUpdateDelay } from '#/user/controllers/customerLoaders'
import { signOutEverywhere } from '#/user/controllers/devices'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import { signOutAndOpenAccount } from '#/user/controllers/signOutAndOpenAccount'
import type { DeviceLoginModel } from '#/user/models/DeviceLoginModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

export class LoginDeviceController extends Loader<DeviceLoginModel[]> {
  isDisconnecting = false

  constructor(readonly customer: number) {
    super(() => ClientRepository.getDevicesLogin(customer))
  }

  disconnect = ({ deviceKey }: DeviceLoginModel) =>
    this.runWithFlag('isDisconnecting', async () => {
      if (deviceKey === DeviceInfo.deviceKey) return signOutAndOpenAccount()
      const notice = noticeForCurrentCustomer()
      const isDone = await ClientRepository.deleteDeviceLogin(deviceKey).catch(() => false)
      const isListed = () => this.value?.some(device => device.deviceKey === deviceKey)
      // the list tells whether it was done; where it can't be read, a yes does
      await this.load()
      if (isDone && !this.failure && isListed()) {
        await wait(listUpdateDelay)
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
    await signOutAndOpenAccount(page)
  }
}
