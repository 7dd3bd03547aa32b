import { scope } from '#/appConfig/scope'
import * as repository from '#/user/repository/favorites'

/** Calls the service for the signed-in customer. Returns undefined for a guest, after a failure, or after a sign-out. */
export async function callFavoritesService<T>(call: (functions: typeof repository, customer: number) => Promise<T>) {
  const customer = scope.userController.user?.idClient
  if (!customer) return
  const answer = await call(repository, customer).catch(() => undefined)
  // never use the answer for somebody else who has signed in meanwhile
  const isSameCustomer = scope.userController.user?.idClient === customer
  return isSameCustomer ? answer : undefined
}
