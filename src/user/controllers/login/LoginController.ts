import { scope } from '#/appConfig/scope'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import { describeFailure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { NoAnswer, toFailure } from '#/core/repository/http'
import { type SocialProvider, socialSignIn } from '#/platform/socialSignIn'
import { signOutElsewhere } from '#/user/controllers/devices'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import { preparePasswordChange, sendPasswordAlert } from '#/user/controllers/preparePasswordChange'
import type { AccountModel } from '#/user/repository/accounts'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { passwordLock } from './passwordLock'
import { prepareAccountCreation } from './prepareAccountCreation'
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

const keyResendDelay = 60_000

/** One visit of the sign-in pages. What is typed lives here and in the steps, and goes with the page. */
export class LoginController extends ChangeNotifier {
  /** The way to the step that is shown; a step back goes along it. */
  steps: LoginStep[]
  isBusy = false
  /** What the service found wrong with the step's text. */
  fieldError = ''

  login = ''
  accounts: AccountModel[] = []
  account: AccountModel | undefined
  /** When another access key may be asked for. */
  nextKeyTime = 0
  newAccount = newAccount
  /** A new customer's address that has an account already. */
  takenEmail = ''

  #sendNewAccount = prepareAccountCreation()
  /** An account may have been opened though nobody could tell. */
  #mayAccountExist = false
  /** With the password or the access key that has let the customer in: it is forgotten with the page. */
  #changePassword?: (password: string) => ReturnType<ReturnType<typeof preparePasswordChange>>
  /** A step back gives up what is under way: its answer changes nothing any more. */
  #startRequest = trackNewestRequest()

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
    this.nextKeyTime = sent.sentAt + keyResendDelay
  }

  get step() {
    return this.steps.at(-1)!
  }

  get isNewCustomer() {
    return this.step === 'accountType' || this.step === 'createAccount'
  }

  /** For the steps that need no answer of the service. */
  openStep(step: LoginStep) {
    if (!this.isBusy) this.#pushStep(step)
  }

  #pushStep(step: LoginStep) {
    this.fieldError = ''
    this.steps = [...this.steps, step]
    this.notifyListeners()
  }

  /** The text is being mended. */
  clearFieldError() {
    if (!this.fieldError) return
    this.fieldError = ''
    this.notifyListeners()
  }

  /** False on the first step: then the page itself is left. */
  goBack = () => {
    if (this.steps.length < 2) return false
    this.#startRequest()
    this.isBusy = false
    this.fieldError = ''
    this.steps = this.steps.slice(0, -1)
    this.notifyListeners()
    return true
  }

  /** Leaving the page gives up too. */
  override dispose() {
    this.#startRequest()
    sentAccessKey.clear()
    super.dispose()
  }

  // Who is it?

  /** By e-mail, CPF or CNPJ. */
  findAccounts = (login: string) =>
    this.#runRequest(async isWanted => {
      const text = login.trim()
      const isEmail = text.includes('@')
      this.login = text
      const accounts = isEmail
        ? await ClientRepository.findUserByEmail(text)
        : await ClientRepository.findUserByDocument(text.replace(/[^a-z\d]/gi, '').toUpperCase())
      if (!isWanted()) return
      if (!accounts) return this.#showError()
      this.accounts = accounts
      if (accounts.length > 1) this.#pushStep('accounts')
      else if (accounts[0]) this.chooseAccount(accounts[0])
      else {
        this.fieldError = 'Não encontramos uma conta com esses dados.'
        if (isEmail) this.newAccount = { ...this.newAccount, email: text }
      }
    })

  chooseAccount(account: AccountModel) {
    if (account.code !== this.account?.code) {
      this.nextKeyTime = 0
      sentAccessKey.clear()
    }
    this.account = account
    this.#pushStep('password')
  }

  signInWithSocial = (provider: SocialProvider) =>
    this.#runRequest(async isWanted => {
      const token = await socialSignIn(provider)
      if (!token || !isWanted()) return
      const outcome = await ClientRepository.signInSocial(provider, token)
      if (!isWanted()) return
      const code = outcome?.value.integer('codCliente', null)
      if (outcome?.response && code) return this.#finishSignIn(code)
      const email = outcome?.value.text('email')
      if (!email) return this.#showError(outcome?.message)
      this.newAccount = { ...this.newAccount, email, name: outcome!.value.text('nome') }
      this.#pushStep('accountType')
    })

  // Proving it

  signInWithPassword = (password: string) =>
    this.#runRequest(async isWanted => {
      if (passwordLock.secondsLeft) return
      const { code, typePerson } = this.account!
      const outcome = await ClientRepository.signIn(code, password.trim())
      if (outcome && !outcome.response) passwordLock.countWrongPassword()
      if (!isWanted()) return
      if (!outcome) return this.#showError()
      if (!outcome.response) {
        this.fieldError = 'Senha inválida.'
        return
      }
      passwordLock.reset()
      const change = preparePasswordChange(code)
      this.#changePassword = next => change(password.trim(), next)
      await this.#finishSignIn(code, typePerson, 'weakPassword')
    })

  sendAccessKey = () =>
    this.#runRequest(async isWanted => {
      if (Date.now() >= this.nextKeyTime) {
        const account = this.account!
        const outcome = await ClientRepository.sendAccessKey(account.code)
        if (!isWanted()) return
        if (!outcome?.response) return this.#showError()
        const sentAt = Date.now()
        sentAccessKey.set({ account, sentAt })
        this.nextKeyTime = sentAt + keyResendDelay
      }
      if (this.step !== 'accessKey') this.#pushStep('accessKey')
    })

  signInWithAccessKey = (key: string) =>
    this.#runRequest(async isWanted => {
      const { code, typePerson } = this.account!
      const outcome = await ClientRepository.signInWithKey(code, key)
      if (!isWanted()) return
      if (!outcome) return this.#showError()
      if (!outcome.response) {
        this.fieldError = 'Chave de acesso inválida.'
        return
      }
      const change = preparePasswordChange(code, ClientRepository.changePasswordWithKey)
      this.#changePassword = next => change(key, next)
      sentAccessKey.clear()
      await this.#finishSignIn(code, typePerson, 'changePasswordOption')
    })

  /** From here on a step back leaves the page: the customer is in, or will be in a moment. */
  async #finishSignIn(code: number, typePerson?: string, nextStep?: 'weakPassword' | 'changePasswordOption') {
    const way = this.steps
    this.steps = [this.step]
    const isIn = await scope.userController.signIn(code, typePerson)
    const isDone = nextStep === 'weakPassword' ? !scope.userController.user?.weakPasswordBit : !nextStep
    if (!isIn) {
      this.steps = way
      this.#showError()
    } else if (isDone) this.close()
    else this.steps = [nextStep!]
    return isIn
  }

  // Once they are in

  changePassword = (password: string) =>
    this.#runRequest(async isWanted => {
      const { code } = this.account!
      const { isDone, message } = await this.#changePassword!(password.trim())
      if (isDone) {
        // whoever knew the old one, or has a lost phone in hand
        void signOutElsewhere(scope.userController, code)
        void sendPasswordAlert(code)
      }
      if (!isWanted()) return
      if (!isDone) return this.#showError(message)
      this.close()
      OurSnackbar.snackBarOf(false, message)
      void scope.userController.updateUser(code)
    })

  // A new customer

  chooseAccountType(typePerson: 'F' | 'J') {
    this.setNewAccountFields({ typePerson })
    this.openStep('createAccount')
  }

  setNewAccountFields(known: Partial<typeof newAccount>) {
    this.newAccount = { ...this.newAccount, ...known }
    this.notifyListeners()
  }

  /** Tells as soon as the address is typed, and not only once the whole form is sent. */
  async checkNewEmail() {
    const taken = await this.#findTakenEmail()
    // an account that is being opened, or may have been, is the customer's own
    if (!taken || this.isBusy || this.#mayAccountExist) return
    this.takenEmail = taken
    this.notifyListeners()
  }

  /** The typed address, where another account than `own` has it. */
  async #findTakenEmail(own?: number | null) {
    const email = this.newAccount.email.trim()
    const accounts = await ClientRepository.findUserByEmail(email).catch(() => undefined)
    return accounts?.some(({ code }) => code !== own) ? email : ''
  }

  createAccount = () =>
    this.#runRequest(async isWanted => {
      const notice = noticeForCurrentCustomer()
      const { typePerson, name, email, consent } = this.newAccount
      const { isDone, isUnclear, message, code } = await this.#sendNewAccount(this.newAccount)
      this.#mayAccountExist = !isDone && (isUnclear || this.#mayAccountExist)
      if (isUnclear) throw new NoAnswer()
      if (!isDone || !code) {
        this.takenEmail = await this.#findTakenEmail(code)
        return isWanted() && this.#showError(message)
      }
      void ClientRepository.setPrivacy(code, { ...consent, termoAceite: true }, true)
      if (isWanted() && (await this.#finishSignIn(code, typePerson))) return
      // also for who has gone back meanwhile
      notice(true, 'Sua conta foi criada. Entre com a sua senha.')
      if (!isWanted()) return
      this.login = email.trim()
      this.account = { code, name, email, typePerson }
      this.steps = ['entry', 'password']
    })

  /** One thing at a time. */
  async #runRequest(work: (isWanted: () => boolean) => Promise<unknown>) {
    if (this.isBusy) return
    const isWanted = this.#startRequest()
    this.isBusy = true
    this.fieldError = ''
    this.notifyListeners()
    try {
      await work(isWanted)
    } catch (error) {
      const failure = await toFailure(error)
      if (isWanted()) this.#showError(describeFailure(failure, ''))
    } finally {
      if (isWanted()) {
        this.isBusy = false
        this.notifyListeners()
      }
    }
  }

  #showError(message = '') {
    if (this.isDisposed) return
    OurSnackbar.snackBarOf(true, message || 'Não foi possível continuar. Tente novamente em instantes.')
  }
}
