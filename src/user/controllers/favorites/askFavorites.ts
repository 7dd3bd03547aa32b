import { scope } from '#/appConfig/scope'

// the start of the app only needs the empty lists: the calls come with their first use
const calls = () => import('#/user/repository/favorites')

/** Asks the service for the customer. None without an answer, and none for a customer who has left meanwhile. */
export async function askFavorites<T>(call: (repository: Awaited<ReturnType<typeof calls>>, customer: number) => Promise<T>) {
  const customer = scope.userController.user?.idClient
  if (!customer) return
  const answer = await calls()
    .then(repository => call(repository, customer))
    .catch(() => undefined)
  return customer === scope.userController.user?.idClient ? answer : undefined
}
