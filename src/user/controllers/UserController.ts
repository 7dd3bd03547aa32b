import { Data } from '#/appConfig/Data'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { Failure } from '#/core/models/Result'
import type { UserModel } from '#/core/models/UserModel'
import { diagnoseError, NoAnswer } from '#/core/repository/http'
import { analytics } from '#/platform/analytics'
import { durableStorage } from '#/platform/durableStorage'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { storage } from '#/platform/storage'
import { hasFlag, setFlag } from './signInFlags'

type SessionModule = typeof import('./session')
let sessionImport: Promise<SessionModule> | undefined

/** Keeps the promise, because even a repeated `import()` takes a moment, and the customer's record would wait for it. */
function importSessionModule() {
  sessionImport ??= import('./session').catch(error => {
    sessionImport = undefined
    throw error
  })
  return sessionImport
}

/** Milliseconds after a start until a guest's favourites are loaded, so that they don't delay the first page. */
const guestFavoritesDelay = 3000
const retryDelay = 10_000

const ignoreError = () => undefined

/** Signs customers in and out, and holds the record of the one who is signed in. */
export class UserController extends ChangeNotifier {
  /** Undefined for a guest, but also while the customer's record is loading or can't be loaded. */
  user: UserModel | undefined
  /** True during a sign-in, and after a start until the customer has loaded or failed to load. Account pages wait for it. */
  isLoading = false
  /** Why the customer's record couldn't be loaded. They stay signed in, and the app tries again by itself. */
  failure: Failure | undefined
  /** True after another address, company or store was chosen: the delivery step must then load its options again. */
  revalidateDelivery = false
  /** The postal code of the last freight simulation, digits only. The order will probably go there. */
  zipCodeShippingSimulator = ''
  /**
   * The code of a person whose sign-in was accepted, until their record has loaded. Undefined for the buyer of a company, who may
   * order for any of their companies.
   */
  customerSigningIn: number | undefined

  /** The code of the customer from the last run. It tells who is signed in while their record is loading or can't be loaded. */
  #savedCode: number | undefined
  /** Called before each request for a customer, and at a sign-out, so that a late answer doesn't sign them in again. */
  #startRequest = createNewestRequestTracker()

  constructor() {
    super()
    this.addListener(() => this.#saveIsAffiliate())
  }

  #saveIsAffiliate() {
    const isAffiliate = this.user?.isAffiliate
    if (isAffiliate !== undefined && isAffiliate !== hasFlag('isAffiliate')) setFlag('isAffiliate', isAffiliate)
  }

  /**
   * The signed-in customer's code. After a start it is known before their record has loaded. It is undefined as soon as they sign
   * out. Anything that was opened, chosen or loaded for one code must not be used for another.
   */
  get code() {
    return this.user?.idClient ?? this.#savedCode
  }

  get hasLoadFailed() {
    return !!this.failure
  }

  /** True for a person, false for a company. Until the record has loaded, this is what the phone saved at the last sign-in. */
  get isPerson() {
    return this.user?.isPerson ?? storage.get('isPerson') !== 'no'
  }

  /** True if the customer is an affiliate. Until the service has answered, this is what the phone saved last. */
  get isAffiliate() {
    return this.user?.isAffiliate ?? hasFlag('isAffiliate')
  }

  /** True if nobody is signed in on this phone. `code` doesn't tell that: after a start it is missing for a moment. */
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

  // Signing in and out

  /**
   * Finds out after a start who is signed in on this phone. Resolves as soon as that is known; their record may still be loading.
   */
  async restoreSignIn() {
    // set this before the first `await`: otherwise pages would take the customer for a guest
    this.setLoading(true)
    const isNewest = this.#startRequest()
    const localVersion = durableStorage.getVersion('login')
    await durableStorage.restore()
    if (!isNewest()) return
    const wasLocalLoginOutdated = durableStorage.getVersion('login') !== localVersion
    if (wasLocalLoginOutdated) this.#resetFlagsAndSyncDevice()
    if (!this.isSignedOut) return this.#restoreCustomerWithRetry(isNewest)
    this.setLoading(false)
    // shows a guest's favourites; also finds a customer whom only the database knows, if local storage was lost
    setTimeout(() => this.#restoreCustomerOrGuest(isNewest).catch(ignoreError), guestFavoritesDelay)
  }

  /**
   * Runs if the phone ended the app before the latest sign-in or sign-out was written to local storage. The flags there may then
   * describe the customer before, and the service may not know that this customer has signed out.
   */
  #resetFlagsAndSyncDevice() {
    setFlag('isAffiliate', false)
    // otherwise `registerDeviceOrSignOut` would sign out a customer for whom the service hasn't listed this phone yet
    setFlag('isDeviceListed', false)
    setFlag('isDeviceLeft', true)
    void this.syncDeviceWithService().catch(ignoreError)
  }

  async #restoreCustomerWithRetry(isNewest: () => boolean) {
    try {
      await importSessionModule()
    } catch {
      // without this part of the app nobody knows who is signed in: don't treat them as a guest, but try again
      const failure = await diagnoseError(new NoAnswer())
      if (!isNewest()) return
      this.failure = failure
      setTimeout(() => isNewest() && this.#restoreCustomerWithRetry(isNewest), retryDelay)
      return this.setLoading(false)
    }
    const isCustomerLoading = await this.#restoreCustomerOrGuest(isNewest).catch(ignoreError)
    if (isCustomerLoading || !isNewest()) return
    this.failure = undefined
    this.setLoading(false)
  }

  /**
   * Starts to load the saved customer and returns true. If nobody is signed in, loads the guest's favourites and returns false.
   */
  async #restoreCustomerOrGuest(isNewest: () => boolean) {
    const { clearGuestFavorites, deleteSharedFiles, LoginSqlite } = await importSessionModule()
    const code = await LoginSqlite.readCustomerCode()
    if (this.user) return false
    if (code !== undefined && isNewest()) {
      this.#loadSavedCustomer(code)
      return true
    }
    void deleteSharedFiles()
    // a sign-out empties the note first and the table last: the app may have been closed in between
    const wasSignOutInterrupted = !!(await LoginSqlite.readEncryptedCode()) && durableStorage.get('login') === ''
    if (wasSignOutInterrupted) {
      void clearGuestFavorites()
      void LoginSqlite.remove().catch(ignoreError)
    }
    await this.#loadGuestFavorites()
    return false
  }

  #loadSavedCustomer(code: number) {
    this.#savedCode = code
    this.setLoading(true)
    const isNewest = this.#startRequest()
    void this.#loadCustomerWithRetry(code, isNewest).finally(() => isNewest() && this.setLoading(false))
  }

  async #loadCustomerWithRetry(code: number, isNewest: () => boolean) {
    try {
      if (!(await this.#loadCustomer(code, isNewest))) return
    } catch (error) {
      const failure = await diagnoseError(error)
      if (!isNewest()) return
      this.failure = failure
      if (hasFlag('areFavoritesLeft')) void this.#loadGuestFavorites().catch(ignoreError)
      setTimeout(() => isNewest() && this.#loadCustomerWithRetry(code, isNewest), retryDelay)
      return
    }
    void this.syncDeviceWithService()
    if (hasFlag('areFavoritesLeft')) void (await importSessionModule()).sendGuestFavorites(code)
  }

  /** True once the app knows whether a customer is signed in. Before that, a missing `user` doesn't mean a guest. */
  get isSignInResolved() {
    return !this.isLoading || !!this.user
  }

  /**
   * Waits until the app knows who is signed in: after a start, their record may still be loading. Returns undefined for a guest,
   * and if the record couldn't be loaded. Pages use `RequireSignIn` instead.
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
   * Signs a customer in after the service has accepted their password, access key, social login or new account. Returns false if
   * their record couldn't be loaded.
   */
  async signIn(code: number, typePerson?: string) {
    // somebody else may still be signed in whose record couldn't be loaded
    if (this.code && this.code !== code) void this.signOut()
    this.customerSigningIn = typePerson === 'F' ? code : undefined
    this.setLoading(true)
    try {
      // the type is unknown after a social login, but most customers are persons
      const isPerson = (typePerson ?? 'F') === 'F'
      if (!(await this.#loadCustomer(code, this.#startRequest(), isPerson))) return false
      const { LoginSqlite } = await importSessionModule()
      void LoginSqlite.save(code).catch(ignoreError)
    } catch {
      return false
    } finally {
      this.customerSigningIn = undefined
      this.setLoading(false)
    }
    analytics.logEvent('login')
    const { sendGuestFavorites, registerDevice } = await importSessionModule()
    void registerDevice(this, code)
    void sendGuestFavorites(code)
    return true
  }

  /**
   * Loads a customer's record and makes them the current customer. Returns undefined if the account doesn't exist any more, or if
   * a newer request or a sign-out came in between. Throws if the service gives no clear answer.
   */
  async #loadCustomer(code: number, isNewest: () => boolean, isPerson = this.isPerson) {
    const { fetchCustomer } = await importSessionModule()
    const notifyIfCurrent = (customer: UserModel) => customer === this.user && this.notifyListeners()
    const user = await fetchCustomer(code, isPerson, this.user, notifyIfCurrent)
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

  /** Signs out a customer whose account was deleted. Favourites that the account never received stay on the phone. */
  async #clearDeletedCustomer() {
    this.#clearCustomer()
    const { LoginSqlite } = await importSessionModule()
    await LoginSqlite.remove().catch(ignoreError)
    await this.#loadGuestFavorites()
  }

  /** Shows the favourites that are only on this phone, and not yet in an account. */
  async #loadGuestFavorites() {
    const { UserSqliteController } = await importSessionModule()
    await new UserSqliteController().getFavoriteSqLite()
  }

  async signOut() {
    setFlag('areFavoritesLeft', false)
    setFlag('isDeviceLeft', true)
    this.#clearCustomer()
    analytics.logEvent('logout')
    const { clearGuestFavorites, LoginSqlite, unregisterDevice } = await importSessionModule()
    void unregisterDevice()
    // don't wait for the rest: whoever signs in next would get these favourites into their account
    void clearGuestFavorites()
    await LoginSqlite.remove().catch(ignoreError)
  }

  #clearCustomer() {
    // the next start reads this note, so it must change at once; the table has to wait until its database is open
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
    void importSessionModule()
      .then(({ deleteSharedFiles }) => deleteSharedFiles())
      .catch(ignoreError)
  }

  /**
   * Signs the customer out if they have ended this phone's sign-in on another phone. If nobody is signed in, reports an earlier
   * sign-out that hasn't reached the service.
   */
  async syncDeviceWithService() {
    if (this.user) return (await importSessionModule()).registerDeviceOrSignOut(this)
    const isSignOutUnreported = !this.code && this.isSignedOut && hasFlag('isDeviceLeft')
    if (isSignOutUnreported) await (await importSessionModule()).unregisterDevice()
  }

  /** Loads the record again. If that fails, the old one stays, and the app tries again unless a newer request has started. */
  async updateUser(code: number) {
    // the customer may have signed out in the meantime
    if (this.user?.idClient !== code) return
    const isNewest = this.#startRequest()
    await this.#loadCustomer(code, isNewest).catch(() => {
      setTimeout(() => void (isNewest() && this.updateUser(code)), retryDelay)
    })
  }
}
