import { durableStorage } from '#/platform/durableStorage'
import { deleteSharedFiles } from '#/platform/files'
import { LoginSqlite } from '#/user/repository/sqlite/LoginSqlite'
import { clearPhoneFavorites } from './favorites/guestFavorites'

/** Runs when the app starts for a guest. If the phone ended the app during a sign-out, deletes what is left of the customer. */
export async function finishInterruptedSignOut() {
  // Delete these files in any case: a signed-out customer's invoices may be left even if their code is already deleted.
  void deleteSharedFiles()
  const isCodeInDatabase = !!(await LoginSqlite.readEncryptedCode())
  // A sign-out first sets `login` to an empty text, and last deletes the customer's code from the database. `undefined` would
  // only mean that the phone has deleted its local storage.
  const hasSignedOut = durableStorage.get('login') === ''
  const wasInterrupted = hasSignedOut && isCodeInDatabase
  if (!wasInterrupted) return
  // favourites that are only on the phone may belong to the customer who has signed out: the next one must not get them
  void clearPhoneFavorites()
  void LoginSqlite.remove().catch(() => undefined)
}
