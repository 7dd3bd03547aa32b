import { scope } from '#/appConfig/scope'
import { createNewestRequestTracker } from '#/core/ChangeNotifier'
import { Loader } from '#/core/Loader'
import { callFavoritesService } from '#/user/controllers/favorites/callFavoritesService'
import { verifyFavoriteList } from '#/user/repository/favorites'

type SharedList = Awaited<ReturnType<typeof verifyFavoriteList>>['value']

/** A favourite list that was opened by a link. It may belong to somebody else. The value is null if there is no such list. */
export class SharedListController extends Loader<NonNullable<SharedList> | null> {
  /** True if the list belongs to the signed-in customer. Only they may change it. */
  isOwner = false
  #startRequest = createNewestRequestTracker()

  constructor(readonly listId: number) {
    super(() => verifyFavoriteList(listId))
    void this.#loadOwnership()
  }

  /** Call this when the customer returns to the page: they may have signed in, and be the owner. */
  reloadList = () => Promise.all([this.load(), this.#loadOwnership()])

  /** Undefined if the list is private, no longer active, not loaded, or doesn't exist. */
  get sharedList() {
    const list = this.value
    return list?.isActive && list.public ? list : undefined
  }

  get unavailableText() {
    return this.value?.isActive ? 'Ops, lista privada' : 'Ops, lista inativa'
  }

  async #loadOwnership() {
    const isNewest = this.#startRequest() // returns false once this method has been called again
    await scope.userController.waitForCustomer()
    const answer = await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer))
    // after a failure `isOwner` keeps its value, so that the owner can still change the list
    if (!isNewest() || answer?.failure) return
    const ownLists = answer?.value ?? [] // a guest gets no answer, and owns no list
    this.isOwner = ownLists.some(({ idList }) => idList === this.listId)
    this.notifyListeners()
  }
}
