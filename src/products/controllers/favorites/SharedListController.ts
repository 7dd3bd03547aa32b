import { scope } from '#/appConfig/scope'
import { trackNewestRequest } from '#/core/ChangeNotifier'
import { Loader } from '#/core/Loader'
import { callFavoritesService } from '#/user/controllers/favorites/callFavoritesService'
import { verifyFavoriteList } from '#/user/repository/favorites'

type FoundList = Awaited<ReturnType<typeof verifyFavoriteList>>['value']

/** A list that a link has led to, perhaps somebody else's. */
export class SharedListController extends Loader<NonNullable<FoundList> | null> {
  /** Only its owner may change it. */
  isOwner = false
  #startOwnerRequest = trackNewestRequest()

  constructor(readonly code: number) {
    super(() => verifyFavoriteList(code))
    void this.#loadOwnership()
  }

  /** The customer comes back: perhaps signed in by now. */
  reloadList = () => Promise.all([this.load(), this.#loadOwnership()])

  get sharedList() {
    return this.value?.isActive && this.value.isPublic ? this.value : undefined
  }

  /** Why it can't be shown. */
  get message() {
    return this.value?.isActive ? 'Ops, lista privada' : 'Ops, lista inativa'
  }

  /** The customer of the last run may still be on the way: the list doesn't wait for them. */
  async #loadOwnership() {
    const isNewest = this.#startOwnerRequest()
    await scope.userController.waitForCustomer()
    const own = await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer))
    // a service in trouble takes nothing from its owner
    if (!isNewest() || own?.failure) return
    this.isOwner = !!own?.value?.some(({ idList }) => idList === this.code)
    this.notifyListeners()
  }
}
