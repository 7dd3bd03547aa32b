import type { PermissionStatus } from '@capacitor/geolocation'
import { isNativeApp } from './shell'

/** Asks the customer whether the app may know their location. Undefined if they don't answer, or the phone can't ask. */
export async function requestLocationPermission() {
  if (isNativeApp) return requestNativePermission().catch(() => undefined)
  return new Promise<boolean | undefined>(resolve => {
    if (!navigator.geolocation) return resolve(undefined)
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      error => resolve(error.code !== error.PERMISSION_DENIED),
    )
  })
}

async function requestNativePermission() {
  const { Geolocation } = await import('@capacitor/geolocation')
  const permission = await Geolocation.requestPermissions()
  if (isGranted(permission)) return true
  return permission.location === 'denied' ? false : undefined
}

/** Returns latitude and longitude if the customer has already allowed it, otherwise undefined. It never asks them. */
export async function getPositionIfAllowed() {
  if (isNativeApp) return getNativePosition().catch(() => undefined)
  const permission = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
  if (permission?.state !== 'granted') return
  return new Promise<[number, number] | undefined>(resolve =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve([coords.latitude, coords.longitude]),
      () => resolve(undefined),
    ),
  )
}

async function getNativePosition(): Promise<[number, number] | undefined> {
  const { Geolocation } = await import('@capacitor/geolocation')
  if (!isGranted(await Geolocation.checkPermissions())) return
  const { coords } = await Geolocation.getCurrentPosition()
  return [coords.latitude, coords.longitude]
}

/** True if the customer allows the exact location, or at least the approximate one. */
const isGranted = ({ location, coarseLocation }: Pick<PermissionStatus, 'location' | 'coarseLocation'>) =>
  [location, coarseLocation].includes('granted')
