import type { PermissionStatus } from '@capacitor/geolocation'
import { isNativeApp } from './shell'

/** Returns undefined if there is no answer, for example because the phone can't ask. The app may then ask again later. */
export async function requestLocationPermission(): Promise<boolean | undefined> {
  if (isNativeApp) return requestNativePermission().catch(() => undefined)
  return navigator.geolocation ? requestBrowserPermission() : undefined
}

async function requestNativePermission() {
  const { Geolocation } = await import('@capacitor/geolocation')
  const permission = await Geolocation.requestPermissions()
  if (isGranted(permission)) return true
  if (permission.location === 'denied') return false
  // the app may ask again
  return undefined
}

/** Requests the position, because a browser asks for the permission only then. The position itself isn't used. */
const requestBrowserPermission = () =>
  new Promise<boolean>(resolve =>
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      // any error except a refusal means that the phone can't find its position, although the customer allows it
      ({ code, PERMISSION_DENIED }) => resolve(code !== PERMISSION_DENIED),
    ),
  )

/** Returns latitude and longitude. Undefined if the customer hasn't allowed it yet, or if the phone can't find its position. */
export async function getPositionIfAllowed() {
  if (isNativeApp) return getNativePosition().catch(() => undefined)
  const permission = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
  const isAllowed = permission?.state === 'granted'
  return isAllowed ? getBrowserPosition() : undefined
}

const getBrowserPosition = () =>
  new Promise<[number, number] | undefined>(resolve =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve([coords.latitude, coords.longitude]),
      () => resolve(undefined),
    ),
  )

async function getNativePosition(): Promise<[number, number] | undefined> {
  const { Geolocation } = await import('@capacitor/geolocation')
  if (!isGranted(await Geolocation.checkPermissions())) return
  const { coords } = await Geolocation.getCurrentPosition()
  return [coords.latitude, coords.longitude]
}

/** True if the customer allows the exact location, or at least the approximate one. */
const isGranted = ({ location, coarseLocation }: Pick<PermissionStatus, 'location' | 'coarseLocation'>) =>
  location === 'granted' || coarseLocation === 'granted'
