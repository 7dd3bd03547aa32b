/*
 * Asks for the location permission until a result other than undefined has been stored under
 * `isLocationAsked`.
 */
import { requestLocationPermission } from '#/platform/location'
import { storage } from '#/platform/storage'

/** Once, whatever the answer is. */
export async function requestLocationOnce() {
  if (storage.get('isLocationAsked')) return
  const isAllowed = await requestLocationPermission()
  if (isAllowed !== undefined) storage.set('isLocationAsked', 'yes')
}
