import { Data, type FavoriteEntry } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { analytics } from '#/platform/analytics'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { storage } from '#/platform/storage'

const session = () => import('./session')
type Session = Awaited<ReturnType<typeof session>>

/** What is worth knowing of the last sign-in when the app starts anew. */
type Note =
  | 'isSignedIn'
  /** The service has this phone on the customer's list. */
  | 'isDeviceListed'
  /** The service still lacks the products that the customer marked as a guest. */
  | 'areFavoritesLeft'

const isNoted = (note: Note) => storage.get(note) === 'yes'
const note = (note: Note, isTrue: boolean) => storage.set(note, isTrue ? 'yes' : 'no')

/** The first page comes before what a guest has on the phone. */
const guestPause = 3000
const retryPause = 10_000

/** For work that nobody waits for: its failure changes nothing. */
const unheard = () => undefined

/** The signed-in customer, none for a guest. */
export class UserController extends ChangeNotifier {
  user: UserModel | undefined
  /** Account pages wait while it is up. It is also up while the customer of the last run is being fetched. */
  isLoading = false
  /** Someone is signed in on this phone, but the services don't answer: they are no guest, and come back by themselves. */
  isOutOfReach = false
  /** Another address, company or store was chosen: the delivery step has to ask for its options anew. */
  revalidateDelivery = false

  /** Numbers the loads of a customer. A sign-out counts too, so that no earlier answer brings the customer back. */
  #begin = newestOnly()

  setLoading(isLoading: boolean) {
    this.isLoading = isLoading
    this.notifyListeners()
  }

  // Coming and going

  /** Resolves when it is known whether someone is signed in on this phone. Their data arrive afterwards. */
  async restore() {
    if (!isNoted('isSignedIn')) {
      setTimeout(() => this.#readPhone().catch(unheard), guestPause)
      return
    }
    // whoever asks meanwhile waits, however long the phone takes to find out who it is
    this.setLoading(true)
    const isOnTheWay = await this.#readPhone().catch(unheard)
    if (!isOnTheWay) this.setLoading(false)
  }

  /** Whether there is a customer to be fetched. */
  async #readPhone() {
    const { LoginSqlite, UserSqliteController } = await session()
    const code = await LoginSqlite.read()
    if (this.user) return false
    // the app was closed before it had forgotten who signed out
    const hasLeft = code !== undefined && storage.get('isSignedIn') === 'no'
    if (hasLeft) await LoginSqlite.remove()
    if (code === undefined || hasLeft) {
      await new UserSqliteController().getFavoriteSqLite()
      return false
    }
    this.setLoading(true)
    void this.#resume(code).finally(() => this.setLoading(false))
    return true
  }

  async #resume(code: number) {
    const isNewest = this.#begin()
    try {
      if (!(await this.#load(code, isNewest))) return
    } catch {
      if (!isNewest()) return
      this.isOutOfReach = true
      setTimeout(() => isNewest() && this.#resume(code), retryPause)
      return
    }
    note('isSignedIn', true)
    void this.checkDevice()
    if (isNoted('areFavoritesLeft')) void this.#handOverFavorites(code)
  }

  /** It is clear whether there is a customer. */
  get isKnown() {
    return !this.isLoading || !!this.user
  }

  /**
   * The customer, once that is clear: after a start they may still be on their way.
   * Pages wait with `ForCustomer`.
   */
  whenKnown() {
    return new Promise<UserModel | undefined>(resolve => {
      const forget = this.addListener(() => look())
      const look = () => {
        if (!this.isKnown) return
        forget()
        resolve(this.user)
      }
      look()
    })
  }

  /** Every road into an account ends here, once the service has said yes. False when the customer's data can't be had. */
  async signIn(code: number) {
    this.setLoading(true)
    try {
      if (!(await this.#load(code, this.#begin()))) return false
      note('isSignedIn', true)
      const { LoginSqlite } = await session()
      void LoginSqlite.save(code).catch(unheard)
    } catch {
      return false
    } finally {
      this.setLoading(false)
    }
    analytics.logEvent('login')
    void this.#listDevice(code)
    void this.#handOverFavorites(code)
    return true
  }

  /** Makes someone the current customer. False when there is no such customer, or when something newer came between. */
  async #load(code: number, isNewest: () => boolean) {
    const { loadCustomer } = await session()
    const user = await loadCustomer(code, this.user, user => user === this.user && this.notifyListeners())
    if (!isNewest()) return false
    this.isOutOfReach = false
    if (!user) return false
    this.user = user
    MixpanelManager.identify(code, user.typePerson)
    InsiderEvents.identify(code, user.email)
    this.notifyListeners()
    return true
  }

  async signOut() {
    this.#begin()
    this.user = undefined
    this.isOutOfReach = false
    Data.favorites = []
    // where the freight was tried is likely where they live
    scope.checkoutController?.setZipCodeShippingSimulator('')
    // whoever signs in on a page of the payment would find them there
    if (scope.checkoutController) scope.checkoutController.paymentCards = []
    void this.#takeBackDiscount().catch(unheard)
    this.notifyListeners()
    note('isSignedIn', false)
    note('areFavoritesLeft', false)
    analytics.logEvent('logout')
    MixpanelManager.reset()
    InsiderEvents.reset()
    const { deleteDeviceLogin, LoginSqlite } = await session()
    void deleteDeviceLogin(DeviceInfo.deviceKey).catch(unheard)
    await LoginSqlite.remove().catch(unheard)
    void this.deleteAllFavoriteSqLite()
  }

  /** The points and the voucher on the cart are the customer's own: they go with them, unless an order needs them. */
  async #takeBackDiscount() {
    const { checkoutController: checkout } = scope
    if (!checkout?.usesPoints && !checkout?.hasVoucherOrCoupon) return
    await checkout.inTurn(async () => checkout.isConfirmingOrder || checkout.removePointsAndCoupon())
  }

  /** A sign-in that was ended on another phone ends here too. */
  async checkDevice() {
    const code = this.user?.idClient
    if (!code) return
    // only what stood on the list before it was asked for can have been struck off
    const wasListed = isNoted('isDeviceListed')
    const { getDeviceKeys } = await session()
    const keys = await getDeviceKeys(code).catch(unheard)
    if (!keys || this.user?.idClient !== code) return
    // also when the app was closed before it heard that it had been listed
    if (keys.includes(DeviceInfo.deviceKey)) return note('isDeviceListed', true)
    if (!wasListed) return this.#listDevice(code)
    await this.signOut()
    OurSnackbar.snackBarOf(true, 'Sua conta foi desconectada deste aparelho')
  }

  async #listDevice(code: number) {
    note('isDeviceListed', false)
    const { saveDeviceLogin } = await session()
    const isListed = await saveDeviceLogin(code).catch(unheard)
    if (isListed && this.user?.idClient === code) note('isDeviceListed', true)
  }

  // What the services keep of the customer

  /** Reads the customer anew. When that fails the present one stays. */
  async updateUser(code: number) {
    // whoever has signed out since is not fetched back
    if (this.user?.idClient !== code) return
    await this.#load(code, this.#begin()).catch(unheard)
  }

  // These read one part anew. What can't be had stays as it was: false tells so.

  getAddress = () =>
    this.#refresh(
      ({ getAllAddress }, code) => getAllAddress(code),
      (user, addresses, { mainFirst }) => {
        user.addresses = mainFirst(addresses)
      },
    )

  getCompany = () =>
    this.#refresh(
      ({ getAllCompany }, code) => getAllCompany(code),
      (user, companies, { mainFirst }) => {
        user.companies = mainFirst(companies)
      },
    )

  updateCards = () =>
    this.#refresh(
      ({ getCards, encrypted }, code) => getCards(encrypted(String(code))),
      (user, cards) => {
        user.cards = cards
      },
    )

  /** Takes the partner's data because the customer's own may be older than the change that asks. */
  getAffiliate = (activePartner: boolean, partnerCode: string, code: number) =>
    this.#refresh(
      ({ getPrivacy }) => getPrivacy(code),
      (user, privacy, { isAffiliate }) => {
        user.isAffiliate = isAffiliate(privacy, activePartner, partnerCode)
      },
    )

  /** None when the service doesn't tell. */
  async getNotifications(code: number) {
    const { getNotifications, unread } = await session()
    const notifications = await getNotifications(code)
    if (notifications && this.user?.idClient === code) this.user.unreadNotifications = unread(notifications)
    this.notifyListeners()
    return notifications
  }

  /** Whether the service took the photo: without its word a new address tells. */
  async updateProfileImage(photo: File | undefined, code: number) {
    const before = this.user?.photo
    const { updateProfileImage } = await session()
    const isTaken = await updateProfileImage(photo, code)
    await this.updateUser(code)
    return isTaken || this.user?.photo !== before
  }

  /** The answer counts only while the customer who asked is still there. */
  async #refresh<T>(
    ask: (session: Session, code: number) => Promise<T | undefined>,
    keep: (user: UserModel, answer: T, session: Session) => void,
  ) {
    const code = this.user?.idClient
    if (!code) return false
    const loaded = await session()
    const answer = await ask(loaded, code).catch(unheard)
    if (answer === undefined || this.user?.idClient !== code) return false
    keep(this.user, answer, loaded)
    this.notifyListeners()
    return true
  }

  // A guest's favourites

  async #handOverFavorites(code: number) {
    const { UserSqliteController } = await session()
    await new UserSqliteController().getFavoriteSqLite()
    if (Data.favorites.length) await this.saveAllFavoritesSqLite(code, Data.favorites)
  }

  /** Hands them over to the customer. What the service refuses stays on the phone and is offered again at the next start. */
  async saveAllFavoritesSqLite(code: number, favorites: FavoriteEntry[]) {
    note('areFavoritesLeft', true)
    const { addAllFavorite } = await session()
    const outcome = await addAllFavorite(code, favorites).catch(unheard)
    if (!outcome?.response) return
    note('areFavoritesLeft', false)
    Data.favorites = []
    scope.favoritesController?.notifyListeners()
    await this.deleteAllFavoriteSqLite()
  }

  async deleteAllFavoriteSqLite() {
    const { FavoriteSqlite } = await session()
    const favorites = await FavoriteSqlite.open().catch(unheard)
    await favorites?.deleteAllFavorite().catch(unheard)
  }
}
