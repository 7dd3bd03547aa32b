import { scope } from '#/appConfig/scope'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import { faultOf } from '#/core/models/Found'
import { OurSnackbar } from '#/core/OurSnackbar'
import { failureOf, NoAnswer } from '#/core/repository/http'
import { type SocialProvider, socialSignIn } from '#/platform/socialSignIn'
import { signOutElsewhere } from '#/user/controllers/devices'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import { leaveAlert, passwordChange } from '#/user/controllers/passwordChange'
import type { AccountModel } from '#/user/repository/accounts'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { accountOpening } from './accountOpening'
import { passwordLock } from './passwordLock'
import { sentAccessKey } from './sentAccessKey'

export type LoginStep =
  | 'entry'
  | 'accounts'
  | 'password'
  | 'options'
  | 'accessKey'
  | 'changePasswordOption'
  | 'changePassword'
  | 'weakPassword'
  | 'accountType'
  | 'createAccount'

const newAccount = {
  typePerson: 'F' as 'F' | 'J',
  /** A company's; a natural person has only the next one. */
  corporateName: '',
  name: '',
  document: '',
  email: '',
  phone: '',
  password: '',
  repeatedPassword: '',
  consent: { email: false, sms: false, push: false, whatsapp: false },
}

const keyPause = 60_000

/** One visit of the sign-in pages. What is typed lives here and in the steps, and goes with the page. */
export class LoginController extends ChangeNotifier {
  /** The way to the step that is shown; a step back goes along it. */
  steps: LoginStep[]
  isBusy = false
  /** What the service found wrong with the step's text. */
  fault = ''

  login = ''
  accounts: AccountModel[] = []
  account: AccountModel | undefined
  /** When another access key may be asked for. */
  nextKeyTime = 0
  newAccount = newAccount
  /** A new customer's address that has an account already. */
  takenEmail = ''

  #openAccount = accountOpening()
  /** An account may have been opened though nobody could tell. */
  #isInDoubt = false
  /** With the password or the access key that has let the customer in: it is forgotten with the page. */
  #changePassword?: (password: string) => ReturnType<ReturnType<typeof passwordChange>>
  /** A step back gives up what is under way: its answer changes nothing any more. */
  #begin = newestOnly()

  constructor(
    firstStep: LoginStep,
    readonly close: () => void,
  ) {
    super()
    this.steps = [firstStep]
    const sent = firstStep === 'entry' && !scope.userController.code ? sentAccessKey.get() : undefined
    if (!sent) return
    // the phone has dropped the page since
    this.steps = ['entry', 'password', 'options', 'accessKey']
    this.account = sent.account
    this.nextKeyTime = sent.sentAt + keyPause
  }

  get step() {
    return this.steps.at(-1)!
  }

  get isNewCustomer() {
    return this.step === 'accountType' || this.step === 'createAccount'
  }

  /** For the steps that need no answer of the service. */
  goTo(step: LoginStep) {
    if (!this.isBusy) this.#show(step)
  }

  #show(step: LoginStep) {
    this.fault = ''
    this.steps = [...this.steps, step]
    this.notifyListeners()
  }

  /** The text is being mended. */
  forgetFault() {
    if (!this.fault) return
    this.fault = ''
    this.notifyListeners()
  }

  /** False on the first step: then the page itself is left. */
  back = () => {
    if (this.steps.length < 2) return false
    this.#begin()
    this.isBusy = false
    this.fault = ''
    this.steps = this.steps.slice(0, -1)
    this.notifyListeners()
    return true
  }

  /** Leaving the page gives up too. */
  override dispose() {
    this.#begin()
    sentAccessKey.forget()
    super.dispose()
  }

  // Who is it?

  /** By e-mail, CPF or CNPJ. */
  find = (login: string) =>
    this.#run(async isWanted => {
      const text = login.trim()
      const isEmail = text.includes('@')
      this.login = text
      const accounts = isEmail
        ? await ClientRepository.findUserByEmail(text)
        : await ClientRepository.findUserByDocument(text.replace(/[^a-z\d]/gi, '').toUpperCase())
      if (!isWanted()) return
      if (!accounts) return this.#fail()
      this.accounts = accounts
      if (accounts.length > 1) this.#show('accounts')
      else if (accounts[0]) this.choose(accounts[0])
      else {
        this.fault = 'Não encontramos uma conta com esses dados.'
        if (isEmail) this.newAccount = { ...this.newAccount, email: text }
      }
    })

  choose(account: AccountModel) {
    if (account.code !== this.account?.code) {
      this.nextKeyTime = 0
      sentAccessKey.forget()
    }
    this.account = account
    this.#show('password')
  }

  enterBySocial = (provider: SocialProvider) =>
    this.#run(async isWanted => {
      const token = await socialSignIn(provider)
      if (!token || !isWanted()) return
      const outcome = await ClientRepository.signInSocial(provider, token)
      if (!isWanted()) return
      const code = outcome?.value.integer('codCliente', null)
      if (outcome?.response && code) return this.#enter(code)
      const email = outcome?.value.text('email')
      if (!email) return this.#fail(outcome?.message)
      this.newAccount = { ...this.newAccount, email, name: outcome!.value.text('nome') }
      this.#show('accountType')
    })

  // Proving it

  enterPassword = (password: string) =>
    this.#run(async isWanted => {
      if (passwordLock.secondsLeft) return
      const { code, typePerson } = this.account!
      const outcome = await ClientRepository.signIn(code, password.trim())
      if (outcome && !outcome.response) passwordLock.countWrong()
      if (!isWanted()) return
      if (!outcome) return this.#fail()
      if (!outcome.response) {
        this.fault = 'Senha inválida.'
        return
      }
      passwordLock.reset()
      const change = passwordChange(code)
      this.#changePassword = next => change(password.trim(), next)
      await this.#enter(code, typePerson, 'weakPassword')
    })

  sendAccessKey = () =>
    this.#run(async isWanted => {
      if (Date.now() >= this.nextKeyTime) {
        const account = this.account!
        const outcome = await ClientRepository.sendAccessKey(account.code)
        if (!isWanted()) return
        if (!outcome?.response) return this.#fail()
        const sentAt = Date.now()
        sentAccessKey.set({ account, sentAt })
        this.nextKeyTime = sentAt + keyPause
      }
      if (this.step !== 'accessKey') this.#show('accessKey')
    })

  enterAccessKey = (key: string) =>
    this.#run(async isWanted => {
      const { code, typePerson } = this.account!
      const outcome = await ClientRepository.signInWithKey(code, key)
      if (!isWanted()) return
      if (!outcome) return this.#fail()
      if (!outcome.response) {
        this.fault = 'Chave de acesso inválida.'
        return
      }
      const change = passwordChange(code, ClientRepository.changePasswordWithKey)
      this.#changePassword = next => change(key, next)
      sentAccessKey.forget()
      await this.#enter(code, typePerson, 'changePasswordOption')
    })

  /** From here on a step back leaves the page: the customer is in, or will be in a moment. */
  async #enter(code: number, typePerson?: string, nextStep?: 'weakPassword' | 'changePasswordOption') {
    const way = this.steps
    this.steps = [this.step]
    const isIn = await scope.userController.signIn(code, typePerson)
    const isDone = nextStep === 'weakPassword' ? !scope.userController.user?.weakPasswordBit : !nextStep
    if (!isIn) {
      this.steps = way
      this.#fail()
    } else if (isDone) this.close()
    else this.steps = [nextStep!]
    return isIn
  }

  // Once they are in

  changePassword = (password: string) =>
    this.#run(async isWanted => {
      const { code } = this.account!
      const { isDone, message } = await this.#changePassword!(password.trim())
      if (isDone) {
        // whoever knew the old one, or has a lost phone in hand
        void signOutElsewhere(scope.userController, code)
        void leaveAlert(code)
      }
      if (!isWanted()) return
      if (!isDone) return this.#fail(message)
      this.close()
      OurSnackbar.snackBarOf(false, message)
      void scope.userController.updateUser(code)
    })

  // A new customer

  startAccount(typePerson: 'F' | 'J') {
    this.fillIn({ typePerson })
    this.goTo('createAccount')
  }

  fillIn(known: Partial<typeof newAccount>) {
    this.newAccount = { ...this.newAccount, ...known }
    this.notifyListeners()
  }

  /** Tells as soon as the address is typed, and not only once the whole form is sent. */
  async checkNewEmail() {
    const taken = await this.#takenEmail()
    // an account that is being opened, or may have been, is the customer's own
    if (!taken || this.isBusy || this.#isInDoubt) return
    this.takenEmail = taken
    this.notifyListeners()
  }

  /** The typed address, where another account than `own` has it. */
  async #takenEmail(own?: number | null) {
    const email = this.newAccount.email.trim()
    const accounts = await ClientRepository.findUserByEmail(email).catch(() => undefined)
    return accounts?.some(({ code }) => code !== own) ? email : ''
  }

  createAccount = () =>
    this.#run(async isWanted => {
      const notice = noticeForPresent()
      const { typePerson, name, email, consent } = this.newAccount
      const { isDone, isUnclear, message, code } = await this.#openAccount(this.newAccount)
      this.#isInDoubt = !isDone && (isUnclear || this.#isInDoubt)
      if (isUnclear) throw new NoAnswer()
      if (!isDone || !code) {
        this.takenEmail = await this.#takenEmail(code)
        return isWanted() && this.#fail(message)
      }
      void ClientRepository.setPrivacy(code, { ...consent, termoAceite: true }, true)
      if (isWanted() && (await this.#enter(code, typePerson))) return
      // also for who has gone back meanwhile
      notice(true, 'Sua conta foi criada. Entre com a sua senha.')
      if (!isWanted()) return
      this.login = email.trim()
      this.account = { code, name, email, typePerson }
      this.steps = ['entry', 'password']
    })

  /** One thing at a time. */
  async #run(work: (isWanted: () => boolean) => Promise<unknown>) {
    if (this.isBusy) return
    const isWanted = this.#begin()
    this.isBusy = true
    this.fault = ''
    this.notifyListeners()
    try {
      await work(isWanted)
    } catch (error) {
      const failure = await failureOf(error)
      if (isWanted()) this.#fail(faultOf(failure, ''))
    } finally {
      if (isWanted()) {
        this.isBusy = false
        this.notifyListeners()
      }
    }
  }

  #fail(message = '') {
    if (this.isDisposed) return
    OurSnackbar.snackBarOf(true, message || 'Não foi possível continuar. Tente novamente em instantes.')
  }
}
