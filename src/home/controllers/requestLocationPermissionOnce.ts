import { requestLocationPermission } from '#/platform/location'
import { storage } from '#/platform/storage'

/** Asks again next time if the customer has said neither yes nor no. */
export async function requestLocationPermissionOnce() {
  if (storage.get('isLocationAsked')) return
  const hasAnswered = (await requestLocationPermission()) === 'answered'
  if (hasAnswered) storage.set('isLocationAsked', 'yes')
}
