import { scope } from '#/appConfig/scope'
import { newestOnly } from '#/core/ChangeNotifier'
import { Loaded } from '#/core/Loaded'
import { askFavorites } from '#/user/controllers/favorites/askFavorites'
import { verifyFavoriteList } from '#/user/repository/favorites'

type FoundList = Awaited<ReturnType<typeof verifyFavoriteList>>['value']

/** A list that a link has led to, perhaps somebody else's. */
export class SharedListController extends Loaded<NonNullable<FoundList> | null> {
  /** Only its owner may change it. */
  isOwner = false
  #newestCustomer = newestOnly()

  constructor(readonly code: number) {
    super(() => verifyFavoriteList(code))
    void this.#recognise()
  }

  /** The customer comes back: perhaps signed in by now. */
  renew = () => Promise.all([this.load(), this.#recognise()])

  get sharedList() {
    return this.value?.isActive && this.value.isPublic ? this.value : undefined
  }

  /** Why it can't be shown. */
  get message() {
    return this.value?.isActive ? 'Ops, lista privada' : 'Ops, lista inativa'
  }

  /** The customer of the last run may still be on the way: the list doesn't wait for them. */
  async #recognise() {
    const isNewest = this.#newestCustomer()
    await scope.userController.whenKnown()
    const own = await askFavorites((repository, customer) => repository.fetchFavoritesListClient(customer))
    // a service in trouble takes nothing from its owner
    if (!isNewest() || own?.failure) return
    this.isOwner = !!own?.value?.some(({ idList }) => idList === this.code)
    this.notifyListeners()
  }
}
