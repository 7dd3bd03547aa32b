import { scope } from '#/appConfig/scope'
import type { AddressModel } from '#/core/models/AddressModel'
import { getAddress } from '#/user/controllers/customerLoaders'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'
import { DestinationsController } from './DestinationsController'
import { isAddressRemoved } from './isAddressRemoved'

/** The list of the customer's addresses. They can remove an address, or make it the main one. */
export class AddressController extends DestinationsController<AddressModel> {
  constructor(readonly customer: number) {
    super({
      queue: `addresses ${customer}`,
      reload: getAddress,
      getList: () => getUserIfSignedInAs(customer)?.addresses ?? [],
      getCode: ({ id }) => id,
      saveMain: id => ClientRepository.setAddress(id, customer),
      failureText: 'Falha ao usar este endereço para entrega',
    })
  }

  deleteAddress = (id: number) =>
    this.runWithFlag('isChanging', async () => {
      const isDeleted = await this.#deleteAndVerify(id)
      const user = getUserIfSignedInAs(this.customer)
      if (isDeleted && user) {
        // show the change even if `reload` fails
        user.addresses = user.addresses.filter(address => address.id !== id)
        void this.options.reload.reloadAfterChange(addresses => !!isAddressRemoved(addresses, id), { isCopyUpdated: true })
      }
      return isDeleted
    })

  async #deleteAndVerify(id: number) {
    const { isDone } = await sendAndVerify({
      queue: `addresses ${this.customer}`,
      // The request may restore an address that is already removed, so first check whether an earlier try has removed it.
      checksFirst: true,
      send: () => ClientRepository.deleteAddress(id, this.customer),
      // not `getAddress`, which loads the addresses of whoever is signed in by now
      isApplied: async () => isAddressRemoved((await ClientRepository.getAllAddress(this.customer)).value, id),
    })
    return isDone
  }
}

function getUserIfSignedInAs(customer: number) {
  const { user } = scope.userController
  return user?.idClient === customer ? user : undefined
}
