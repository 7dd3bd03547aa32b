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
