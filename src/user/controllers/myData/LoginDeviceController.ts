import { scope } from '#/appConfig/scope'
import { loadUntilUpdated } from '#/core/functions/loadUntilUpdated'
import { Loader } from '#/core/Loader'
import { showError } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { stack } from '#/routes/stack'
import { isSameDevice, signOutEverywhere } from '#/user/controllers/devices'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { signOutAndOpenAccount } from '#/user/controllers/signOutAndOpenAccount'
import type { DeviceLoginModel } from '#/user/models/DeviceLoginModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

/** The list of phones and browsers on which the customer is signed in. */
export class LoginDeviceController extends Loader<DeviceLoginModel[]> {
  isSigningOut = false

  constructor(readonly customer: number) {
    super(() => ClientRepository.getDevicesLogin(customer))
  }

  signOutDevice = ({ deviceKey }: DeviceLoginModel) =>
    this.runWithFlag('isSigningOut', async () => {
      if (isSameDevice(deviceKey, DeviceInfo.deviceKey)) return signOutAndOpenAccount()
      const notice = prepareCustomerNotice()
      const isConfirmed = await ClientRepository.deleteDeviceLogin(deviceKey).catch(() => false)
      // the answer may have got lost, so load the list again to see whether it still contains the device
      const isListOutdated = () => isConfirmed && this.#isListed(deviceKey) && !this.failure
      await loadUntilUpdated(this.load, () => isListOutdated() && scope.userController.code === this.customer)
      // if the new list can't be loaded, remove the device from the old one
      if (isConfirmed && this.failure) this.value = this.value?.filter(device => device.deviceKey !== deviceKey)
      if (this.#isListed(deviceKey)) notice.showError('Falha ao realizar ação')
    })

  #isListed = (deviceKey: string) => !!this.value?.some(device => device.deviceKey === deviceKey)

  signOutAllDevices = async () => {
    const pageOfTap = stack.top?.id
    const areAllSignedOut = await signOutEverywhere(this.customer)
    // somebody else may have signed in here meanwhile
    if (scope.userController.code !== this.customer) return
    if (!areAllSignedOut) showError('Você saiu deste aparelho, mas não foi possível sair dos outros. Entre e tente novamente.')
    // this opens the account page only if the customer is still on `pageOfTap`
    await signOutAndOpenAccount(pageOfTap)
  }
}
