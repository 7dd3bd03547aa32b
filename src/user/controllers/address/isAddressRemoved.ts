import type { AddressModel } from '#/core/models/AddressModel'

/**
 * Returns true if a newly loaded list lacks an address. Returns undefined if the list couldn't be loaded, and also if it is empty:
 * nobody can remove their only address, so a gateway has probably answered 404 because the service is down.
 */
export function isAddressRemoved(addresses: AddressModel[] | undefined, id: number) {
  if (!addresses?.length) return undefined
  return addresses.every(address => address.id !== id)
}
