import type { PermissionStatus } from '@capacitor/geolocation'
import { isNativeApp } from './shell'

/** Asks whether the app may know the phone's location. Both a yes and a no count as answered. */
export async function requestLocationPermission(): Promise<'answered' | 'unanswered'> {
  if (isNativeApp) return requestNativeLocationPermission().catch(() => 'unanswered')
  if (!navigator.geolocation) return 'unanswered'
  await requestBrowserPermission()
  return 'answered'
}

async function requestNativeLocationPermission() {
  const { Geolocation } = await import('@capacitor/geolocation')
  const permission = await Geolocation.requestPermissions()
  const isAnswered = isGranted(permission) || permission.location === 'denied'
  return isAnswered ? 'answered' : 'unanswered'
}

/** Requests the position, because a browser asks for the permission only then. The position itself isn't used. */
const requestBrowserPermission = () => new Promise(resolve => navigator.geolocation.getCurrentPosition(resolve, resolve))

/** Returns latitude and longitude, or undefined if the customer hasn't allowed it or the phone can't find its position. */
export async function getPositionIfAllowed() {
  if (isNativeApp) return getNativePositionIfAllowed().catch(() => undefined)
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

async function getNativePositionIfAllowed(): Promise<[number, number] | undefined> {
  const { Geolocation } = await import('@capacitor/geolocation')
  if (!isGranted(await Geolocation.checkPermissions())) return
  const { coords } = await Geolocation.getCurrentPosition()
  return [coords.latitude, coords.longitude]
}

const isGranted = ({ location, coarseLocation }: Pick<PermissionStatus, 'location' | 'coarseLocation'>) =>
  location === 'granted' || coarseLocation === 'granted'
