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

/** Imports the code for signing customers in and out. Keeps the promise, because even a repeated `import()` takes a moment. */
function importSessionModule() {
  if (sessionImport) return sessionImport
  sessionImport = import('./session')
  sessionImport.catch(() => {
    // forget the failed import, so that the next call of `importSessionModule` tries again
    sessionImport = undefined
  })
  return sessionImport
}

/** Milliseconds that the app waits at its start before it loads a guest's favourites, so that they don't delay the first page. */
const guestFavoritesDelay = 3000
const retryDelay = 10_000

const ignoreError = () => undefined

/** Runs the work after a pause, unless a newer request or a sign-out has made it outdated. */
function retryLater(isNewestRequest: () => boolean, work: () => unknown) {
  setTimeout(() => {
    if (isNewestRequest()) void work()
  }, retryDelay)
}

/** Signs customers in and out, and holds the record of the one who is signed in. */
export class UserController extends ChangeNotifier {
  /** Undefined for a guest, but also while the customer's record is loading or can't be loaded. */
  user: UserModel | undefined
  /**
   * True while a customer signs in, and while the app restores their sign-in at its start. As long as it is true and `user` is
   * undefined, account pages show placeholders.
   */
  isLoading = false
  /** Why the customer's record couldn't be loaded. They stay signed in, and the app tries again by itself. */
  failure: Failure | undefined
  /** True if the delivery step must load its options again, for example after the customer has chosen another address. */
  revalidateDelivery = false
  /**
   * The postal code of the last freight simulation, digits only. The cart's freight is calculated for it. If no address of the
   * customer has it, the delivery step asks for a new one. Empty as soon as the customer saves, chooses or removes an address or
   * a company, and if nothing can be delivered to the postal code.
   */
  zipCodeShippingSimulator = ''
  /**
   * The code of a private customer who is signing in: the cart is assigned to them before their record has loaded. Undefined
   * while a company's buyer signs in, because the cart belongs to one company and the buyer may have several. Also undefined
   * during a social login, because the type of the account isn't known yet.
   */
  customerSigningIn: number | undefined

  /** Who was signed in when the app last ran. Used while the customer's record is loading or can't be loaded. */
  #savedCode: number | undefined
  /** Call before each request for a customer's record. Returns a function that tells whether this request is still the newest. */
  #startRequest = createNewestRequestTracker()
  #ignoreRunningRequest = () => void this.#startRequest()

  constructor() {
    super()
    this.addListener(() => this.#rememberIsAffiliate())
  }

  #rememberIsAffiliate() {
    const isAffiliate = this.user?.isAffiliate
    const hasChanged = isAffiliate !== undefined && isAffiliate !== hasFlag('isAffiliate')
    if (hasChanged) setFlag('isAffiliate', isAffiliate)
  }

  /**
   * The signed-in customer's code. When the app starts, it is known before their record has loaded. It is undefined as soon as
   * they sign out. Anything that was opened, chosen or loaded for one code must not be used for another.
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

  /**
   * True if nobody is signed in on this phone. Don't check `code` for this: just after the app starts, it is still undefined for
   * a signed-in customer too. If the phone has deleted its local storage, this is also true until the database has been read.
   */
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

  /** Call this if a service has no freight for a postal code. Forgets the code, unless another one was simulated meanwhile. */
  clearZipCodeWithoutFreight(zipCode: string) {
    const isSimulated = !!zipCode && zipCode === this.zipCodeShippingSimulator
    if (isSimulated) this.setZipCodeShippingSimulator('')
  }

  /**
   * Finds out who is signed in when the app starts, and again if the customer retries after a failure. Resolves as soon as that
   * is known, even if their record is still loading.
   */
  async restoreSignIn() {
    // set this before the first `await`: otherwise pages would take the customer for a guest
    this.setLoading(true)
    const isNewestRequest = this.#startRequest()
    // local storage may lack the latest sign-in or sign-out, because the phone ended the app before writing it to disk
    await durableStorage.restore()
    if (!isNewestRequest()) return
    const isSignedIn = !this.isSignedOut
    if (isSignedIn) return this.#restoreCustomerWithRetry(isNewestRequest)
    this.setLoading(false)
    // Usually this loads a guest's favourites. But if the phone has deleted its local storage, a customer may still be signed in:
    // this then finds their code in the phone's database.
    setTimeout(() => this.#restoreCustomerOrGuest(isNewestRequest).catch(ignoreError), guestFavoritesDelay)
  }

  async #restoreCustomerWithRetry(isNewestRequest: () => boolean) {
    const sessionModule = await importSessionModule().catch(ignoreError)
    if (sessionModule) {
      await this.#restoreCustomerOrGuest(isNewestRequest).catch(ignoreError)
      if (isNewestRequest()) this.failure = undefined // an earlier try may have set it
    } else {
      // The session module reads who is signed in. It couldn't be imported, so try again later.
      const retry = () => this.#restoreCustomerWithRetry(isNewestRequest)
      await this.#keepFailureAndRetryLater(new NoAnswer(), isNewestRequest, retry)
    }
    // after a newer request has started, don't change `isLoading`: that request may still be running
    if (isNewestRequest()) this.setLoading(false)
  }

  /** Starts to load the customer whom the phone has saved. If nobody is signed in, loads the guest's favourites. */
  async #restoreCustomerOrGuest(isNewestRequest: () => boolean) {
    const { finishInterruptedSignOut, LoginSqlite } = await importSessionModule()
    const savedCode = await LoginSqlite.readCustomerCode()
    // somebody may have signed in while the phone's database was read: their sign-in loads everything itself
    const hasSignedInMeanwhile = !!this.user
    if (hasSignedInMeanwhile) return
    const isGuest = savedCode === undefined
    if (isGuest) {
      await finishInterruptedSignOut()
      await this.#loadGuestFavorites()
      return
    }
    // `isNewestRequest` returns false if somebody has begun to sign in: don't load the saved customer then
    if (isNewestRequest()) void this.#loadSavedCustomer(savedCode)
  }

  async #loadGuestFavorites() {
    const { loadGuestFavorites } = await importSessionModule()
    await loadGuestFavorites()
  }

  async #loadSavedCustomer(code: number) {
    this.#savedCode = code
    this.setLoading(true)
    const isNewestRequest = this.#startRequest()
    await this.#loadCustomerAndSyncDevice(code, isNewestRequest)
    if (isNewestRequest()) this.setLoading(false)
  }

  /**
   * Loads the record, and tries until that works. Then checks whether another phone has signed this one out, and sends favourites
   * that are only on this phone.
   */
  async #loadCustomerAndSyncDevice(code: number, isNewestRequest: () => boolean) {
    try {
      const customer = await this.#loadCustomer(code, isNewestRequest)
      // the account was deleted, or a newer request or a sign-out has made this one outdated
      if (!customer) return
    } catch (error) {
      const retry = () => this.#loadCustomerAndSyncDevice(code, isNewestRequest)
      await this.#keepFailureAndRetryLater(error, isNewestRequest, retry)
      // these favourites are only on this phone, so they can be shown without the customer's record
      if (isNewestRequest() && hasFlag('hasUnsentFavorites')) void this.#loadGuestFavorites().catch(ignoreError)
      return
    }
    void this.syncDeviceWithService()
    if (!hasFlag('hasUnsentFavorites')) return
    const { sendGuestFavorites } = await importSessionModule()
    void sendGuestFavorites(code)
  }

  /** Stores the reason of a failure for the pages to show, and runs `retry` later. Does nothing after a newer request. */
  async #keepFailureAndRetryLater(error: unknown, isNewestRequest: () => boolean, retry: () => unknown) {
    const failure = await diagnoseError(error)
    if (!isNewestRequest()) return
    this.failure = failure
    retryLater(isNewestRequest, retry)
  }

  /**
   * True once the app knows whether a customer is signed in. Before that, a missing `user` doesn't mean a guest. Afterwards it
   * does, unless `hasLoadFailed` is true: then a customer is signed in, but their record couldn't be loaded.
   */
  get isSignInResolved() {
    return !this.isLoading || !!this.user
  }

  /**
   * Returns the signed-in customer. While their record is still loading, waits for it. Returns undefined for a guest, and if the
   * record couldn't be loaded. To show something only to customers, use `RequireSignIn`.
   */
  waitForCustomer() {
    if (this.isSignInResolved) return Promise.resolve(this.user)
    return new Promise<UserModel | undefined>(resolve => {
      const stopListening = this.addListener(() => {
        if (!this.isSignInResolved) return
        stopListening()
        resolve(this.user)
      })
    })
  }

  /** Signs in a customer whom the service has already accepted. Returns false if their record couldn't be loaded. */
  async signIn(code: number, typePerson?: string) {
    // Another customer may still be signed in. `signOut` clears their data before its first `await`, so don't wait for it.
    if (this.code && this.code !== code) void this.signOut()
    const isKnownPerson = typePerson === 'F'
    // Only a private customer gets the cart now. For a company's buyer, the app must first load for which company they order.
    this.customerSigningIn = isKnownPerson ? code : undefined
    this.setLoading(true)
    try {
      // the type is unknown after a social login, but most customers are private persons, not companies
      const isProbablyPerson = isKnownPerson || typePerson === undefined
      const customer = await this.#loadCustomer(code, this.#startRequest(), isProbablyPerson)
      if (!customer) return false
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
   * Loads a customer's record and makes them the current customer. If their account was deleted, signs them out and returns
   * undefined. Also returns undefined after a newer request or a sign-out. Throws if the service gives no clear answer.
   */
  async #loadCustomer(code: number, isNewestRequest: () => boolean, isPerson = this.isPerson) {
    const { fetchCustomer } = await importSessionModule()
    // `fetchCustomer` adds some of the data only after it has returned the customer: they may have signed out by then
    const notifyIfCurrent = (customer: UserModel) => {
      if (customer === this.user) this.notifyListeners()
    }
    const customer = await fetchCustomer(code, isPerson, this.user, notifyIfCurrent)
    if (!isNewestRequest()) return
    this.failure = undefined
    if (customer) {
      this.#setCustomer(code, customer)
      return customer
    }
    // the account was deleted: sign the customer out, unless they were only trying to sign in
    if (this.code === code) void this.#signOutDeletedCustomer()
  }

  #setCustomer(code: number, customer: UserModel) {
    this.user = customer
    // the next start of the app reads this flag before the record has loaded
    setFlag('isPerson', customer.isPerson)
    MixpanelManager.identifyCustomer(code, customer.typePerson)
    InsiderEvents.identifyCustomer(code, customer.email)
    this.notifyListeners()
  }

  /**
   * Signs out a customer whose account was deleted. Unlike `signOut`, keeps the favourites that are only on this phone, so that
   * the customer still sees them as a guest.
   */
  async #signOutDeletedCustomer() {
    this.#clearCustomer()
    const { LoginSqlite } = await importSessionModule()
    await LoginSqlite.remove().catch(ignoreError)
    await this.#loadGuestFavorites()
  }

  async signOut() {
    // no favourites will be left to send, because `clearPhoneFavorites` deletes those that are only on this phone
    setFlag('hasUnsentFavorites', false)
    // `unregisterDevice` does nothing without this flag. If it fails, the flag stays true, and the app tries again later.
    setFlag('mustUnregisterDevice', true)
    this.#clearCustomer()
    analytics.logEvent('logout')
    const { clearPhoneFavorites, LoginSqlite, unregisterDevice } = await importSessionModule()
    void unregisterDevice()
    // don't wait for `unregisterDevice` first: a customer who signs in meanwhile would get these favourites into their account
    void clearPhoneFavorites()
    // wait for this, so that the phone no longer knows the customer's code when `signOut` resolves
    await LoginSqlite.remove().catch(ignoreError)
  }

  #clearCustomer() {
    // An empty text tells the app at its next start that nobody is signed in. Write it first, because the phone may end the app
    // before the caller has deleted the customer's code from the database.
    durableStorage.set('login', '')
    // a late answer would sign the customer in again
    this.#ignoreRunningRequest()
    this.user = undefined
    this.#savedCode = undefined
    this.isLoading = false
    this.failure = undefined
    this.zipCodeShippingSimulator = ''
    Data.favorites = []
    setFlag('isAffiliate', false)
    // If this flag stayed true, `registerDeviceOrSignOut` could sign the next customer out: this phone may not be on the service's
    // list of their phones yet.
    setFlag('isDeviceListed', false)
    this.notifyListeners()
    MixpanelManager.forgetCustomer()
    InsiderEvents.forgetCustomer()
    // delete the documents that the customer has opened on this phone, such as invoices
    void importSessionModule()
      .then(({ deleteSharedFiles }) => deleteSharedFiles())
      .catch(ignoreError)
  }

  /**
   * Signs the customer out if they have asked for that on another phone. If this phone was never on the service's list of their
   * phones, adds it. If nobody is signed in, tells the service about the last sign-out on this phone, unless it knows already.
   */
  async syncDeviceWithService() {
    if (this.user) {
      const { registerDeviceOrSignOut } = await importSessionModule()
      return registerDeviceOrSignOut(this)
    }
    // right after a start, only IndexedDB may have the latest sign-in or sign-out
    await durableStorage.restore()
    // check `code` too: if the phone has deleted its local storage, `isSignedOut` is true although a customer is signed in
    const isGuest = !this.code && this.isSignedOut
    const mustReportSignOut = isGuest && hasFlag('mustUnregisterDevice')
    if (mustReportSignOut) {
      const { unregisterDevice } = await importSessionModule()
      await unregisterDevice()
    }
  }

  /** Loads the record again. If that fails, the old one stays, and the app tries again unless a newer request has started. */
  async updateUser(code: number) {
    // the customer may have signed out before this call: many callers wait for an answer first, and the retry below waits 10 s
    if (this.user?.idClient !== code) return
    const isNewestRequest = this.#startRequest()
    try {
      await this.#loadCustomer(code, isNewestRequest)
    } catch {
      retryLater(isNewestRequest, () => this.updateUser(code))
    }
  }
}
