import { askLocationPermission } from '#/platform/location'
import { LocationSqlite } from '#/user/repository/sqlite/LocationSqlite'

/** Once: the answer is kept, whatever it is. Where nothing can be kept nobody is asked. */
export async function askForLocation() {
  const answer = await LocationSqlite.read().catch(() => false)
  if (answer !== undefined) return
  const isAllowed = await askLocationPermission()
  if (isAllowed !== undefined) await LocationSqlite.save(isAllowed).catch(() => undefined)
}
