import { scope } from '#/appConfig/scope'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { verifyFavoriteList } from '#/user/repository/favorites'
import { askFavorites } from './askFavorites'

/** A list that a link has led to, perhaps somebody else's. */
export class SharedListController extends ChangeNotifier {
  isLoading = true
  hasFailed = false
  /** None while it can't be shown: `message` says why. */
  sharedList: FavoritesListModel | undefined
  message = ''
  /** Only its owner may change it. */
  isOwner = false
  #newest = newestOnly()

  constructor(readonly code: number) {
    super()
    void this.fetchSharedListProducts()
  }

  /** On opening, and when the customer comes back: perhaps signed in by now. */
  fetchSharedListProducts = async () => {
    const isNewest = this.#newest()
    this.isLoading = true
    this.notifyListeners()
    void this.#recognise(isNewest)
    const answer = await verifyFavoriteList(this.code)
    if (!isNewest()) return
    this.isLoading = false
    this.hasFailed = answer === undefined
    if (answer !== undefined) {
      this.sharedList = answer?.isActive && answer.isPublic ? answer : undefined
      this.message = answer?.isActive ? 'Ops, lista privada' : 'Ops, lista inativa'
    }
    this.notifyListeners()
  }

  /** The customer of the last run may still be on the way: the list doesn't wait for them. */
  async #recognise(isNewest: () => boolean) {
    await scope.userController.whenKnown()
    const own = await askFavorites((repository, customer) => repository.fetchFavoritesListClient(customer))
    if (!isNewest()) return
    this.isOwner = !!own?.some(({ idList }) => idList === this.code)
    this.notifyListeners()
  }
}
