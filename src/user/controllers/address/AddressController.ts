import { scope } from '#/appConfig/scope'
import type { AddressModel } from '#/core/models/AddressModel'
import { getAddress } from '#/user/controllers/ownData'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { DestinationsController } from './DestinationsController'
import { changeAddresses } from './listChanges'

/** The customer's addresses. */
export class AddressController extends DestinationsController<AddressModel> {
  constructor(readonly customer: number) {
    super({
      reload: getAddress,
      list: () => userOf(customer)?.addresses ?? [],
      codeOf: ({ id }) => id,
      change: changeAddresses,
      askForMain: id => ClientRepository.setAddress(id, customer),
      failure: 'Falha ao usar este endereço para entrega',
    })
  }

  deleteAddress = (id: number) =>
    this.during('isChanging', async () => {
      const outcome = await changeAddresses({
        ask: () => ClientRepository.deleteAddress(id, this.customer),
        isMade: () => !!userOf(this.customer)?.addresses.every(address => address.id !== id),
        apply: () => {
          const user = userOf(this.customer)
          if (user) user.addresses = user.addresses.filter(address => address.id !== id)
        },
      })
      return !!outcome?.response
    })
}

/** None once somebody else is signed in. */
function userOf(customer: number) {
  const { user } = scope.userController
  return user?.idClient === customer ? user : undefined
}
