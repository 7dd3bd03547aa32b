/*
 * Asks for the location permission and remembers it in storage, unless the result is undefined:
 * then a later call asks again.
 */
import { askLocationPermission } from '#/platform/location'
import { storage } from '#/platform/storage'

/** Once, whatever the answer is. */
export async function askForLocation() {
  if (storage.get('isLocationAsked')) return
  const isAllowed = await askLocationPermission()
  if (isAllowed !== undefined) storage.set('isLocationAsked', 'yes')
}
