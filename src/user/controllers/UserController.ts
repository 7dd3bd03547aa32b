import { Data } from '#/appConfig/Data'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import type { Failure } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { NoAnswer, toFailure } from '#/core/repository/http'
import { analytics } from '#/platform/analytics'
import { durableStorage } from '#/platform/durableStorage'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { storage } from '#/platform/storage'
import { hasFlag, setFlag } from './signInFlags'

type SessionModule = typeof import('./session')
let sessionImport: Promise<SessionModule> | undefined

/** Kept: even a second import takes a moment, and the question for the customer's record would wait for it. */
function importSession() {
  sessionImport ??= import('./session').catch(error => {
    sessionImport = undefined
    throw error
  })
  return sessionImport
}

/** Milliseconds until a guest's favourites are read: the first page comes before them. */
const guestFavoritesDelay = 3000
const retryDelay = 10_000

/** For work that nobody waits for: its failure changes nothing. */
const ignoreError = () => undefined

/** The signed-in customer, none for a guest. */
export class UserController extends ChangeNotifier {
  user: UserModel | undefined
  /** Account pages wait while it is up. It is also up while the customer of the last run is being fetched. */
  isLoading = false
  /** Why the record of whoever is signed in on this phone can't be had: they are no guest, and come back by themselves. */
  failure: Failure | undefined
  /** Another address, company or store was chosen: the delivery step has to ask for its options anew. */
  revalidateDelivery = false
  /** Where the freight was tried out last: likely where an order goes. Digits only. */
  zipCodeShippingSimulator = ''
  /** The person who is signing in: the service has said yes, and their record is on its way. */
  customerSigningIn: number | undefined

  /** Whose record is on its way, or out of reach. */
  #savedCode: number | undefined
  /** Numbers the loads of a customer. A sign-out counts too, so that no earlier answer brings the customer back. */
  #startRequest = trackNewestRequest()

  constructor() {
    super()
    this.addListener(() => {
      const { isAffiliate } = this.user ?? {}
      if (isAffiliate !== undefined && isAffiliate !== hasFlag('isAffiliate')) setFlag('isAffiliate', isAffiliate)
    })
  }

  /**
   * The code of whoever is signed in here: known before their record is there, and gone the moment they sign out.
   * What was opened, chosen or fetched for one code is not for the next.
   */
  get code() {
    return this.user?.idClient ?? this.#savedCode
  }

  get hasLoadFailed() {
    return !!this.failure
  }

  /** Whether whoever is signed in is a person, as most customers are. */
  get isPerson() {
    return this.user?.isPerson ?? storage.get('isPerson') !== 'no'
  }

  /** As far as the phone knows. */
  get isAffiliate() {
    return this.user?.isAffiliate ?? hasFlag('isAffiliate')
  }

  /** Nobody is signed in on this phone. A missing `code` alone may also mean that it isn't known yet who is. */
  get isSignedOut() {
    return !durableStorage.get('login')
  }

  setLoading(isLoading: boolean) {
    this.isLoading = isLoading
    this.notifyListeners()
  }

  setZipCodeShippingSimulator(zipCode: string) {
    this.zipCodeShippingSimulator = zipCode
    this.notifyListeners()
  }

  // Coming and going

  /** Resolves when it is known whether someone is signed in on this phone. Their data arrive afterwards. */
  async restore() {
    // whoever asks meanwhile waits, however long the phone takes to find out who it is
    this.setLoading(true)
    const isNewest = this.#startRequest()
    const version = durableStorage.versionOf('login')
    await durableStorage.restore()
    if (!isNewest()) return
    if (durableStorage.versionOf('login') !== version) this.#correctNotes()
    if (!this.isSignedOut) return this.#restoreSavedLogin(isNewest)
    this.setLoading(false)
    setTimeout(() => this.#readSavedLogin(isNewest).catch(ignoreError), guestFavoritesDelay)
  }

  /**
   * The phone ended the app before local storage had the latest sign-in or sign-out. The other notes may be about the customer
   * before, and the service may not have heard that they left.
   */
  #correctNotes() {
    setFlag('isAffiliate', false)
    // otherwise a customer whom the service hasn't listed yet would be signed out
    setFlag('isDeviceListed', false)
    setFlag('isDeviceLeft', true)
    void this.checkDevice().catch(ignoreError)
  }

  async #restoreSavedLogin(isNewest: () => boolean) {
    try {
      await importSession()
    } catch {
      // a bad line has cut off the part of the app that reads who is signed in: they are no guest
      const failure = await toFailure(new NoAnswer())
      if (!isNewest()) return
      this.failure = failure
      setTimeout(() => isNewest() && this.#restoreSavedLogin(isNewest), retryDelay)
      return this.setLoading(false)
    }
    const isOnTheWay = await this.#readSavedLogin(isNewest).catch(ignoreError)
    if (isOnTheWay || !isNewest()) return
    this.failure = undefined
    this.setLoading(false)
  }

  /** Whether there is a customer to be fetched. */
  async #readSavedLogin(isNewest: () => boolean) {
    const { clearGuestFavorites, deleteOpenedFiles, LoginSqlite } = await importSession()
    const code = await LoginSqlite.read()
    if (this.user) return false
    if (code !== undefined && isNewest()) {
      this.#startRestoring(code)
      return true
    }
    void deleteOpenedFiles()
    // a sign-out empties the table last: the app was closed before it had forgotten the customer
    if ((await LoginSqlite.readTable()) && durableStorage.get('login') === '') {
      void clearGuestFavorites()
      void LoginSqlite.remove().catch(ignoreError)
    }
    await this.#loadGuestFavorites()
    return false
  }

  #startRestoring(code: number) {
    this.#savedCode = code
    this.setLoading(true)
    const isNewest = this.#startRequest()
    void this.#loadWithRetry(code, isNewest).finally(() => isNewest() && this.setLoading(false))
  }

  async #loadWithRetry(code: number, isNewest: () => boolean) {
    try {
      if (!(await this.#loadCustomer(code, isNewest))) return
    } catch (error) {
      const failure = await toFailure(error)
      if (!isNewest()) return
      this.failure = failure
      if (hasFlag('areFavoritesLeft')) void this.#loadGuestFavorites().catch(ignoreError)
      setTimeout(() => isNewest() && this.#loadWithRetry(code, isNewest), retryDelay)
      return
    }
    void this.checkDevice()
    if (hasFlag('areFavoritesLeft')) void (await importSession()).sendGuestFavorites(code)
  }

  /** It is clear whether there is a customer. */
  get isSignInResolved() {
    return !this.isLoading || !!this.user
  }

  /**
   * The customer, once that is clear: after a start they may still be on their way.
   * Pages wait with `RequireSignIn`.
   */
  waitForCustomer() {
    return new Promise<UserModel | undefined>(resolve => {
      const stopListening = this.addListener(() => resolveIfKnown())
      const resolveIfKnown = () => {
        if (!this.isSignInResolved) return
        stopListening()
        resolve(this.user)
      }
      resolveIfKnown()
    })
  }

  /**
   * Every road into an account ends here, once the service has said yes. False when the customer's data can't be had.
   * A person's code stands in `customerSigningIn` until their record is there. Not a buyer's, who may order for any of their companies.
   */
  async signIn(code: number, typePerson?: string) {
    // somebody whose record was out of reach
    if (this.code && this.code !== code) void this.signOut()
    this.customerSigningIn = typePerson === 'F' ? code : undefined
    this.setLoading(true)
    try {
      // most customers are persons
      if (!(await this.#loadCustomer(code, this.#startRequest(), (typePerson ?? 'F') === 'F'))) return false
      const { LoginSqlite } = await importSession()
      void LoginSqlite.save(code).catch(ignoreError)
    } catch {
      return false
    } finally {
      this.customerSigningIn = undefined
      this.setLoading(false)
    }
    analytics.logEvent('login')
    const { sendGuestFavorites, registerDevice } = await importSession()
    void registerDevice(this, code)
    void sendGuestFavorites(code)
    return true
  }

  /** Makes someone the current customer. None when there is no such customer, or when something newer came between. */
  async #loadCustomer(code: number, isNewest: () => boolean, isPerson = this.isPerson) {
    const { fetchCustomer } = await importSession()
    const user = await fetchCustomer(code, isPerson, this.user, customer => customer === this.user && this.notifyListeners())
    if (!isNewest()) return
    this.failure = undefined
    if (!user) {
      if (code === this.code) void this.#clearDeletedCustomer()
      return
    }
    this.user = user
    setFlag('isPerson', user.isPerson)
    MixpanelManager.identify(code, user.typePerson)
    InsiderEvents.identify(code, user.email)
    this.notifyListeners()
    return user
  }

  /** The account was deleted: the phone asks for it no more, and keeps the hearts that it never got. */
  async #clearDeletedCustomer() {
    this.#clearCustomer()
    const { LoginSqlite } = await importSession()
    await LoginSqlite.remove().catch(ignoreError)
    await this.#loadGuestFavorites()
  }

  /** Shows the favourites that no account has yet. */
  async #loadGuestFavorites() {
    const { UserSqliteController } = await importSession()
    await new UserSqliteController().getFavoriteSqLite()
  }

  async signOut() {
    setFlag('areFavoritesLeft', false)
    setFlag('isDeviceLeft', true)
    this.#clearCustomer()
    analytics.logEvent('logout')
    const { clearGuestFavorites, LoginSqlite, unregisterDevice } = await importSession()
    void unregisterDevice()
    // at once: the account of whoever signs in next would be given them
    void clearGuestFavorites()
    await LoginSqlite.remove().catch(ignoreError)
  }

  #clearCustomer() {
    // at once: the table follows when the database is open
    durableStorage.set('login', '')
    this.#startRequest()
    this.user = undefined
    this.#savedCode = undefined
    this.isLoading = false
    this.failure = undefined
    this.zipCodeShippingSimulator = ''
    Data.favorites = []
    setFlag('isAffiliate', false)
    this.notifyListeners()
    MixpanelManager.reset()
    InsiderEvents.reset()
    void importSession()
      .then(({ deleteOpenedFiles }) => deleteOpenedFiles())
      .catch(ignoreError)
  }

  /** Ends a sign-in here that was ended on another phone. Tells the service of a sign-out that it hasn't heard of yet. */
  async checkDevice() {
    if (this.user) await (await importSession()).checkDevice(this)
    else if (!this.code && this.isSignedOut && hasFlag('isDeviceLeft')) await (await importSession()).unregisterDevice()
  }

  /** Reads the customer anew. When that fails the present one stays until it can be had, unless something newer is asked for. */
  async updateUser(code: number) {
    // whoever has signed out since is not fetched back
    if (this.user?.idClient !== code) return
    const isNewest = this.#startRequest()
    await this.#loadCustomer(code, isNewest).catch(() => {
      setTimeout(() => void (isNewest() && this.updateUser(code)), retryDelay)
    })
  }
}
