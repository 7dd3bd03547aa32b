import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { changeAddresses } from './listChanges'

/** The customer's addresses. */
export class AddressController extends ChangeNotifier {
  isLoading = false
  hasFailed = false
  isChanging = false
  /** The one that is to become the main one. */
  chosen: number | undefined

  constructor(readonly customer: number) {
    super()
    void (this.#user?.addresses.length ? this.refresh() : this.load())
  }

  refresh = changeAddresses.refresh

  /** None once somebody else is signed in. */
  get #user() {
    const { user } = scope.userController
    return user?.idClient === this.customer ? user : undefined
  }

  load = () =>
    this.during('isLoading', async () => {
      this.hasFailed = !(await scope.userController.getAddress())
    })

  /** Makes it the main one. */
  setAddress = (id: number) =>
    this.during('isChanging', async () => {
      this.chosen = id
      const outcome = await changeAddresses({
        ask: () => ClientRepository.setAddress(id, this.customer),
        isMade: () => this.#user?.mainAddress?.id === id,
        apply: () => {
          for (const address of this.#user?.addresses ?? []) address.isMain = address.id === id
        },
      })
      this.chosen = undefined
      return !!outcome?.response
    })

  deleteAddress = (id: number) =>
    this.during('isChanging', async () => {
      const outcome = await changeAddresses({
        ask: () => ClientRepository.deleteAddress(id, this.customer),
        isMade: () => !!this.#user && !this.#user.addresses.some(address => address.id === id),
        apply: () => {
          if (this.#user) this.#user.addresses = this.#user.addresses.filter(address => address.id !== id)
        },
      })
      return !!outcome?.response
    })
}
