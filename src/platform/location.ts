import { isNativeApp } from './shell'

/** Asks whether the app may know where the phone is; undefined when nobody answers or there is no such facility. */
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
  const { location, coarseLocation } = await Geolocation.requestPermissions()
  // some allow no more than the district
  if ([location, coarseLocation].includes('granted')) return true
  return location === 'denied' ? false : undefined
}

/** Where the phone is, if the customer has allowed to know it before; nobody is asked now. */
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
  const { location, coarseLocation } = await Geolocation.checkPermissions()
  if (![location, coarseLocation].includes('granted')) return
  const { coords } = await Geolocation.getCurrentPosition()
  return [coords.latitude, coords.longitude]
}
