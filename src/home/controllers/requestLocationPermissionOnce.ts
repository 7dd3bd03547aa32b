import { requestLocationPermission } from '#/platform/location'
import { storage } from '#/platform/storage'

/** Asks whether the app may know the phone's location, unless the customer has already said yes or no. */
export async function requestLocationPermissionOnce() {
  if (storage.get('isLocationAsked')) return
  const hasAnswered = await requestLocationPermission()
  if (hasAnswered) storage.set('isLocationAsked', 'yes')
}
