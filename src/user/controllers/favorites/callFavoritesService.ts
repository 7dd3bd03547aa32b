import { scope } from '#/appConfig/scope'
import * as repository from '#/user/repository/favorites'

/** Asks the service for the customer. None without an answer, and none for a customer who has left meanwhile. */
export async function callFavoritesService<T>(call: (calls: typeof repository, customer: number) => Promise<T>) {
  const customer = scope.userController.user?.idClient
  if (!customer) return
  const answer = await call(repository, customer).catch(() => undefined)
  return customer === scope.userController.user?.idClient ? answer : undefined
}
