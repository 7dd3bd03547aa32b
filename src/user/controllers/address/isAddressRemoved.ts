import type { AddressModel } from '#/core/models/AddressModel'
import { ignoreEmptyList } from '#/user/repository/outcome'

/** Returns true if a newly loaded list lacks an address. Returns undefined if the list is empty or couldn't be loaded. */
export function isAddressRemoved(addresses: AddressModel[] | undefined, id: number) {
  return ignoreEmptyList(addresses)?.every(address => address.id !== id)
}
