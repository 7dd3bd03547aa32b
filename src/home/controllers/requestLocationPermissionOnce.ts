import { requestLocationPermission } from '#/platform/location'
import { storage } from '#/platform/storage'

/** Asks whether the app may know the phone's location. Once the customer has answered yes or no, it never asks again. */
export async function requestLocationPermissionOnce() {
  if (storage.get('isLocationAsked')) return
  const hasAnswered = (await requestLocationPermission()) === 'answered'
  if (hasAnswered) storage.set('isLocationAsked', 'yes')
}
