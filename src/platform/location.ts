/** Asks whether the app may know where the phone is; undefined when nobody answers or there is no such facility. */
export function askLocationPermission() {
  return new Promise<boolean | undefined>(resolve => {
    if (!navigator.geolocation) return resolve(undefined)
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      error => resolve(error.code !== error.PERMISSION_DENIED),
    )
  })
}

/** Where the phone is, if the customer has allowed to know it before; nobody is asked now. */
export async function knownPosition() {
  const permission = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
  if (permission?.state !== 'granted') return
  return new Promise<[number, number] | undefined>(resolve =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve([coords.latitude, coords.longitude]),
      () => resolve(undefined),
    ),
  )
}
