import { Data } from '#/appConfig/Data'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { Failure } from '#/core/models/Found'
import type { UserModel } from '#/core/models/UserModel'
import { failureOf, NoAnswer } from '#/core/repository/http'
import { analytics } from '#/platform/analytics'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { lastingStorage } from '#/platform/lastingStorage'
import { MixpanelManager } from '#/platform/MixpanelManager'
import { storage } from '#/platform/storage'
import { isNoted, note } from './signInNotes'

type Session = typeof import('./session')
let loading: Promise<Session> | undefined

/** Kept: even a second import takes a moment, and the question for the customer's record would wait for it. */
function session() {
  loading ??= import('./session').catch(error => {
    loading = undefined
    throw error
  })
  return loading
}

/** Milliseconds until a guest's favourites are read: the first page comes before them. */
const guestPause = 3000
const retryPause = 10_000

/** For work that nobody waits for: its failure changes nothing. */
const unheard = () => undefined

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
  arriving: number | undefined

  /** Whose record is on its way, or out of reach. */
  #expected: number | undefined
  /** Numbers the loads of a customer. A sign-out counts too, so that no earlier answer brings the customer back. */
  #begin = newestOnly()

  constructor() {
    super()
    this.addListener(() => {
      const { isAffiliate } = this.user ?? {}
      if (isAffiliate !== undefined && isAffiliate !== isNoted('isAffiliate')) note('isAffiliate', isAffiliate)
    })
  }

  /**
   * The code of whoever is signed in here: known before their record is there, and gone the moment they sign out.
   * What was opened, chosen or fetched for one code is not for the next.
   */
  get code() {
    return this.user?.idClient ?? this.#expected
  }

  get isOutOfReach() {
    return !!this.failure
  }

  /** Whether whoever is signed in is a person, as most customers are. */
  get isPerson() {
    return this.user?.isPerson ?? storage.get('isPerson') !== 'no'
  }

  /** As far as the phone knows. */
  get isAffiliate() {
    return this.user?.isAffiliate ?? isNoted('isAffiliate')
  }

  /** Nobody is signed in on this phone. A missing `code` alone may also mean that it isn't known yet who is. */
  get isPhoneFree() {
    return !lastingStorage.get('login')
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
    const isNewest = this.#begin()
    const version = lastingStorage.versionOf('login')
    await lastingStorage.isBack()
    if (!isNewest()) return
    if (lastingStorage.versionOf('login') !== version) this.#correctNotes()
    if (!this.isPhoneFree) return this.#findOut(isNewest)
    this.setLoading(false)
    setTimeout(() => this.#readPhone(isNewest).catch(unheard), guestPause)
  }

  /**
   * The phone ended the app before local storage had the latest sign-in or sign-out. The other notes may be about the customer
   * before, and the service may not have heard that they left.
   */
  #correctNotes() {
    note('isAffiliate', false)
    // otherwise a customer whom the service hasn't listed yet would be signed out
    note('isDeviceListed', false)
    note('isDeviceLeft', true)
    void this.checkDevice().catch(unheard)
  }

  async #findOut(isNewest: () => boolean) {
    try {
      await session()
    } catch {
      // a bad line has cut off the part of the app that reads who is signed in: they are no guest
      const failure = await failureOf(new NoAnswer())
      if (!isNewest()) return
      this.failure = failure
      setTimeout(() => isNewest() && this.#findOut(isNewest), retryPause)
      return this.setLoading(false)
    }
    const isOnTheWay = await this.#readPhone(isNewest).catch(unheard)
    if (isOnTheWay || !isNewest()) return
    this.failure = undefined
    this.setLoading(false)
  }

  /** Whether there is a customer to be fetched. */
  async #readPhone(isNewest: () => boolean) {
    const { forgetFavorites, forgetFiles, LoginSqlite } = await session()
    const code = await LoginSqlite.read()
    if (this.user) return false
    if (code !== undefined && isNewest()) {
      this.#expect(code)
      return true
    }
    void forgetFiles()
    // a sign-out empties the table last: the app was closed before it had forgotten the customer
    if ((await LoginSqlite.readTable()) && lastingStorage.get('login') === '') {
      void forgetFavorites()
      void LoginSqlite.remove().catch(unheard)
    }
    await this.#showFavorites()
    return false
  }

  #expect(code: number) {
    this.#expected = code
    this.setLoading(true)
    const isNewest = this.#begin()
    void this.#resume(code, isNewest).finally(() => isNewest() && this.setLoading(false))
  }

  async #resume(code: number, isNewest: () => boolean) {
    try {
      if (!(await this.#load(code, isNewest))) return
    } catch (error) {
      const failure = await failureOf(error)
      if (!isNewest()) return
      this.failure = failure
      if (isNoted('areFavoritesLeft')) void this.#showFavorites().catch(unheard)
      setTimeout(() => isNewest() && this.#resume(code, isNewest), retryPause)
      return
    }
    void this.checkDevice()
    if (isNoted('areFavoritesLeft')) void (await session()).handOverFavorites(code)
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

  /**
   * Every road into an account ends here, once the service has said yes. False when the customer's data can't be had.
   * A person's code stands in `arriving` until their record is there. Not a buyer's, who may order for any of their companies.
   */
  async signIn(code: number, typePerson?: string) {
    // somebody whose record was out of reach
    if (this.code && this.code !== code) void this.signOut()
    this.arriving = typePerson === 'F' ? code : undefined
    this.setLoading(true)
    try {
      // most customers are persons
      if (!(await this.#load(code, this.#begin(), (typePerson ?? 'F') === 'F'))) return false
      const { LoginSqlite } = await session()
      void LoginSqlite.save(code).catch(unheard)
    } catch {
      return false
    } finally {
      this.arriving = undefined
      this.setLoading(false)
    }
    analytics.logEvent('login')
    const { handOverFavorites, listDevice } = await session()
    void listDevice(this, code)
    void handOverFavorites(code)
    return true
  }

  /** Makes someone the current customer. None when there is no such customer, or when something newer came between. */
  async #load(code: number, isNewest: () => boolean, isPerson = this.isPerson) {
    const { loadCustomer } = await session()
    const user = await loadCustomer(code, isPerson, this.user, customer => customer === this.user && this.notifyListeners())
    if (!isNewest()) return
    this.failure = undefined
    if (!user) {
      if (code === this.code) void this.#forgetDeleted()
      return
    }
    this.user = user
    note('isPerson', user.isPerson)
    MixpanelManager.identify(code, user.typePerson)
    InsiderEvents.identify(code, user.email)
    this.notifyListeners()
    return user
  }

  /** The account was deleted: the phone asks for it no more, and keeps the hearts that it never got. */
  async #forgetDeleted() {
    this.#leave()
    const { LoginSqlite } = await session()
    await LoginSqlite.remove().catch(unheard)
    await this.#showFavorites()
  }

  /** Shows the favourites that no account has yet. */
  async #showFavorites() {
    const { UserSqliteController } = await session()
    await new UserSqliteController().getFavoriteSqLite()
  }

  async signOut() {
    note('areFavoritesLeft', false)
    note('isDeviceLeft', true)
    this.#leave()
    analytics.logEvent('logout')
    const { forgetFavorites, LoginSqlite, strikeOffDevice } = await session()
    void strikeOffDevice()
    // at once: the account of whoever signs in next would be given them
    void forgetFavorites()
    await LoginSqlite.remove().catch(unheard)
  }

  #leave() {
    // at once: the table follows when the database is open
    lastingStorage.set('login', '')
    this.#begin()
    this.user = undefined
    this.#expected = undefined
    this.isLoading = false
    this.failure = undefined
    this.zipCodeShippingSimulator = ''
    Data.favorites = []
    note('isAffiliate', false)
    this.notifyListeners()
    MixpanelManager.reset()
    InsiderEvents.reset()
    void session()
      .then(({ forgetFiles }) => forgetFiles())
      .catch(unheard)
  }

  /** Ends a sign-in here that was ended on another phone. Tells the service of a sign-out that it hasn't heard of yet. */
  async checkDevice() {
    if (this.user) await (await session()).checkDevice(this)
    else if (!this.code && this.isPhoneFree && isNoted('isDeviceLeft')) await (await session()).strikeOffDevice()
  }

  /** Reads the customer anew. When that fails the present one stays until it can be had, unless something newer is asked for. */
  async updateUser(code: number) {
    // whoever has signed out since is not fetched back
    if (this.user?.idClient !== code) return
    const isNewest = this.#begin()
    await this.#load(code, isNewest).catch(() => {
      setTimeout(() => void (isNewest() && this.updateUser(code)), retryPause)
    })
  }
}
