import { scope } from '#/appConfig/scope'
import type { AddressModel } from '#/core/models/AddressModel'
import { getAddress } from '#/user/controllers/ownData'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { settled } from '#/user/repository/outcome'
import { DestinationsController } from './DestinationsController'

/** The customer's addresses. */
export class AddressController extends DestinationsController<AddressModel> {
  constructor(readonly customer: number) {
    super({
      of: `addresses ${customer}`,
      reload: getAddress,
      list: () => userOf(customer)?.addresses ?? [],
      codeOf: ({ id }) => id,
      askForMain: id => ClientRepository.setAddress(id, customer),
      failure: 'Falha ao usar este endereço para entrega',
    })
  }

  deleteAddress = (id: number) =>
    this.during('isChanging', async () => {
      const { isDone } = await settled({
        of: `addresses ${this.customer}`,
        // asked once more, the service may bring it back
        looksFirst: true,
        ask: () => ClientRepository.deleteAddress(id, this.customer),
        // whoever has signed in since has others
        holds: async () => (await ClientRepository.getAllAddress(this.customer)).value?.every(address => address.id !== id),
      })
      const user = userOf(this.customer)
      if (isDone && user) {
        user.addresses = user.addresses.filter(address => address.id !== id)
        void getAddress()
      }
      return isDone
    })
}

/** None once somebody else is signed in. */
function userOf(customer: number) {
  const { user } = scope.userController
  return user?.idClient === customer ? user : undefined
}
