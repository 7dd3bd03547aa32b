import { scope } from '#/appConfig/scope'
import type { AddressModel } from '#/core/models/AddressModel'
import { getAddress } from '#/user/controllers/customerLoaders'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'
import { DestinationsController } from './DestinationsController'

/** The customer's addresses. */
export class AddressController extends DestinationsController<AddressModel> {
  constructor(readonly customer: number) {
    super({
      queue: `addresses ${customer}`,
      reload: getAddress,
      getList: () => getUserIfSignedIn(customer)?.addresses ?? [],
      getCode: ({ id }) => id,
      saveMain: id => ClientRepository.setAddress(id, customer),
      failureText: 'Falha ao usar este endereço para entrega',
    })
  }

  deleteAddress = (id: number) =>
    this.runWithFlag('isChanging', async () => {
      const { isDone } = await sendAndVerify({
        queue: `addresses ${this.customer}`,
        // asked once more, the service may bring it back
        checksFirst: true,
        send: () => ClientRepository.deleteAddress(id, this.customer),
        // whoever has signed in since has others
        isApplied: async () => (await ClientRepository.getAllAddress(this.customer)).value?.every(address => address.id !== id),
      })
      const user = getUserIfSignedIn(this.customer)
      if (isDone && user) {
        user.addresses = user.addresses.filter(address => address.id !== id)
        void getAddress()
      }
      return isDone
    })
}

/** None once somebody else is signed in. */
function getUserIfSignedIn(customer: number) {
  const { user } = scope.userController
  return user?.idClient === customer ? user : undefined
}
