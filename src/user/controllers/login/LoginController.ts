import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { describeFailure } from '#/core/models/Result'
import { showError, showInfo } from '#/core/OurSnackbar'
import { diagnoseError, NoAnswer } from '#/core/repository/http'
import { requestSocialToken, type SocialProvider } from '#/platform/socialSignIn'
import { createPasswordChanger, sendPasswordAlert } from '#/user/controllers/createPasswordChanger'
import { signOutElsewhere } from '#/user/controllers/devices'
import { toPlainDocument } from '#/user/controllers/fieldValidators'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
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
  /** Only for a company. `name` is then the person who buys for the company. */
  corporateName: '',
  name: '',
  document: '',
  email: '',
  phone: '',
  password: '',
  repeatedPassword: '',
  consent: { email: false, sms: false, push: false, whatsapp: false },
}

/** Milliseconds until the customer may request another access key. */
const keyResendDelay = 60_000

const defaultFailureText = 'Não foi possível continuar. Tente novamente em instantes.'

/** The sign-in page with its steps. Typed texts are kept only here and in the forms of the steps, until the page closes. */
export class LoginController extends ChangeNotifier {
  /** The steps that the customer has opened. The current step is at the end, and "back" removes it. */
  steps: LoginStep[]
  isBusy = false
  /** The error at the text field of the current step, after the service has refused its text. */
  fieldError = ''

  login = ''
  accounts: AccountModel[] = []
  account: AccountModel | undefined
  /** The time from which the customer may request another access key. */
  nextKeyTime = 0
  newAccount = newAccount
  /** The e-mail address that a new customer has typed, if it already belongs to an account. */
  takenEmail = ''

  #sendNewAccount = prepareAccountCreation()
  /** True after a try whose answer got lost: the account may have been created all the same. */
  #mayAccountExist = false
  /** Undefined until the customer has signed in with a password or an access key. */
  #changePassword?: (password: string) => ReturnType<ReturnType<typeof createPasswordChanger>>
  #startRequest = createNewestRequestTracker()
  #ignoreRunningRequest = () => void this.#startRequest()

  constructor(
    firstStep: LoginStep,
    readonly close: () => void,
  ) {
    super()
    this.steps = [firstStep]
    if (firstStep === 'entry' && !scope.userController.code) this.#restoreAccessKeyStep()
  }

  /** Continues where the customer was if the phone ended the app while they were looking for the access key in their e-mail. */
  #restoreAccessKeyStep() {
    const sentKey = sentAccessKey.get()
    if (!sentKey) return
    // "back" leads through these steps. The step "accounts" is left out, because the phone has saved only one account.
    this.steps = ['entry', 'password', 'options', 'accessKey']
    this.account = sentKey.account
    this.nextKeyTime = sentKey.sentAt + keyResendDelay
  }

  get step() {
    return this.steps.at(-1)!
  }

  get isNewCustomer() {
    return this.step === 'accountType' || this.step === 'createAccount'
  }

  /** Opens a step that needs no answer from the service. Does nothing while a request is running. */
  openStep(step: LoginStep) {
    if (!this.isBusy) this.#pushStep(step)
  }

  #pushStep(step: LoginStep) {
    this.fieldError = ''
    this.steps = [...this.steps, step]
    this.notifyListeners()
  }

  /** Called as soon as the customer corrects the text. */
  clearFieldError() {
    if (!this.fieldError) return
    this.fieldError = ''
    this.notifyListeners()
  }

  /** Returns false on the first step: the page then closes. */
  goBack = () => {
    if (this.steps.length < 2) return false
    this.#ignoreRunningRequest()
    this.isBusy = false
    this.fieldError = ''
    this.steps = this.steps.slice(0, -1)
    this.notifyListeners()
    return true
  }

  override dispose() {
    this.#ignoreRunningRequest()
    // `sentAccessKey` only helps if the phone ends the app while this page is open, so it isn't needed any more
    sentAccessKey.clear()
    super.dispose()
  }

  /** Looks for accounts by e-mail address, CPF or CNPJ. */
  findAccountsAndOpenStep = (typedLogin: string) =>
    this.#runUnlessBusy(async isCustomerWaiting => {
      const login = typedLogin.trim()
      this.login = login
      const isEmail = login.includes('@')
      const accounts = isEmail
        ? await ClientRepository.findUserByEmail(login)
        : await ClientRepository.findUserByDocument(toPlainDocument(login))
      if (!isCustomerWaiting()) return
      if (!accounts) return this.#showError()
      this.accounts = accounts
      const [firstAccount, ...otherAccounts] = accounts
      if (otherAccounts.length) return this.#pushStep('accounts')
      if (firstAccount) return this.chooseAccount(firstAccount)
      this.fieldError = 'Não encontramos uma conta com esses dados.'
      // fill the typed e-mail address into the form for a new account, in case the customer creates one now
      if (isEmail) this.newAccount = { ...this.newAccount, email: login }
    })

  chooseAccount(account: AccountModel) {
    if (account.code !== this.account?.code) {
      // the last access key was sent for the earlier account: this one can get a key at once
      this.nextKeyTime = 0
      sentAccessKey.clear()
    }
    this.account = account
    this.#pushStep('password')
  }

  signInWithSocial = (provider: SocialProvider) =>
    this.#runUnlessBusy(async isCustomerWaiting => {
      const token = await requestSocialToken(provider)
      if (!token || !isCustomerWaiting()) return
      const outcome = await ClientRepository.signInSocial(provider, token)
      if (!isCustomerWaiting()) return
      if (!outcome) return this.#showError()
      const { isAccepted, message, value } = outcome
      const code = value.integer('codCliente', null)
      if (!isAccepted || !code) return this.#startNewAccount({ email: value.text('email'), name: value.text('nome') }, message)
      const isSignedIn = await this.#signIn(code)
      if (isSignedIn) this.close()
    })

  /** Fills in what the provider, for example Google, knows about the person. Without an e-mail address, shows the `refusal`. */
  #startNewAccount(profile: { email: string; name: string }, refusal: string) {
    if (!profile.email) return this.#showError(refusal)
    this.newAccount = { ...this.newAccount, ...profile }
    this.#pushStep('accountType')
  }

  signInWithPassword = (typedPassword: string) =>
    this.#runUnlessBusy(async isCustomerWaiting => {
      if (passwordLock.secondsLeft) return
      const { code, typePerson } = this.account!
      const password = typedPassword.trim()
      const outcome = await ClientRepository.signIn(code, password)
      const isWrongPassword = outcome?.isAccepted === false
      // count it even if the customer has gone back meanwhile
      if (isWrongPassword) passwordLock.countWrongPassword()
      if (!isCustomerWaiting()) return
      if (!outcome) return this.#showError()
      if (isWrongPassword) {
        this.fieldError = 'Senha inválida.'
        return
      }
      passwordLock.reset()
      // keep the password: if it is weak, the next step asks for a new one, and also has to send the old one
      const changePassword = createPasswordChanger(code)
      this.#changePassword = newPassword => changePassword(password, newPassword)
      const isSignedIn = await this.#signIn(code, typePerson)
      if (!isSignedIn) return
      if (scope.userController.user?.weakPasswordBit) this.steps = ['weakPassword']
      else this.close()
    })

  openAccessKeyStep = () =>
    this.#runUnlessBusy(async isCustomerWaiting => {
      // before `nextKeyTime`, don't send a new key: the customer can still use the last one
      const mustSendKey = Date.now() >= this.nextKeyTime
      if (mustSendKey) {
        const account = this.account!
        const isSent = await ClientRepository.sendAccessKey(account.code)
        if (!isCustomerWaiting()) return
        if (!isSent) return this.#showError()
        const sentAt = Date.now()
        sentAccessKey.set({ account, sentAt })
        this.nextKeyTime = sentAt + keyResendDelay
      }
      if (this.step !== 'accessKey') this.#pushStep('accessKey') // already open if the customer has requested another key
    })

  signInWithAccessKey = (key: string) =>
    this.#runUnlessBusy(async isCustomerWaiting => {
      const { code, typePerson } = this.account!
      const outcome = await ClientRepository.signInWithKey(code, key)
      if (!isCustomerWaiting()) return
      if (!outcome) return this.#showError()
      if (!outcome.isAccepted) {
        this.fieldError = 'Chave de acesso inválida.'
        return
      }
      // the next step offers to change the password, without asking for the key again
      const changePassword = createPasswordChanger(code, ClientRepository.changePasswordWithKey)
      this.#changePassword = newPassword => changePassword(key, newPassword)
      sentAccessKey.clear()
      const isSignedIn = await this.#signIn(code, typePerson)
      if (isSignedIn) this.steps = ['changePasswordOption']
    })

  /** Signs in a customer whom the service has accepted. If their record can't be loaded, shows an error and returns false. */
  async #signIn(code: number, typePerson?: string) {
    const stepsBefore = this.steps
    // the service has accepted the customer, so "back" must now close the page instead of returning to an earlier step
    this.steps = [this.step]
    const isSignedIn = await scope.userController.signIn(code, typePerson)
    if (!isSignedIn) {
      this.steps = stepsBefore
      this.#showError()
    }
    return isSignedIn
  }

  changePasswordAndClose = (password: string) =>
    this.#runUnlessBusy(async isCustomerWaiting => {
      // `account` and `#changePassword` were set when the customer signed in, before this step
      const { code } = this.account!
      const { isDone, message } = await this.#changePassword!(password.trim())
      if (isDone) {
        // somebody else may know the old password, or have the customer's lost phone
        void signOutElsewhere(scope.userController, code)
        void sendPasswordAlert(code)
      }
      if (!isCustomerWaiting()) return
      if (!isDone) return this.#showError(message)
      this.close()
      showInfo(message)
      void scope.userController.updateUser(code)
    })

  chooseAccountTypeAndOpenForm(typePerson: 'F' | 'J') {
    // a CPF must not begin with the digits of a CNPJ that the customer has typed before they changed the type
    const hasTypeChanged = typePerson !== this.newAccount.typePerson
    this.setNewAccountFields(hasTypeChanged ? { typePerson, document: '' } : { typePerson })
    this.openStep('createAccount')
  }

  setNewAccountFields(fields: Partial<typeof newAccount>) {
    this.newAccount = { ...this.newAccount, ...fields }
    this.notifyListeners()
  }

  /** Runs when the customer leaves the field for the e-mail. So they learn before sending the form that the address is taken. */
  async warnIfNewEmailIsTaken() {
    const takenEmail = await this.#getTypedEmailIfTaken()
    // the address may belong to the account that this form is creating, or has created although the answer got lost
    const isCreatingAccount = this.isBusy
    const mayBeOwnAccount = isCreatingAccount || this.#mayAccountExist
    if (!takenEmail || mayBeOwnAccount) return
    this.takenEmail = takenEmail
    this.notifyListeners()
  }

  async #getTypedEmailIfTaken(ownCode?: number | null) {
    const email = this.newAccount.email.trim()
    const accounts = await ClientRepository.findUserByEmail(email).catch(() => undefined)
    // the e-mail address isn't taken if it belongs to `ownCode`, the account that an earlier try has created
    const isTaken = accounts?.some(({ code }) => code !== ownCode)
    return isTaken ? email : ''
  }

  createAccountAndSignIn = () =>
    this.#runUnlessBusy(async isCustomerWaiting => {
      const notice = prepareCustomerNotice()
      const { typePerson, name, email, consent } = this.newAccount
      const { isDone, isUnclear, message, code } = await this.#sendNewAccount(this.newAccount)
      if (isDone) this.#mayAccountExist = false
      if (isUnclear) {
        this.#mayAccountExist = true
        // `#runUnlessBusy` catches this and tells the customer why there was no answer
        throw new NoAnswer()
      }
      if (!isDone || !code) {
        // the service may have refused the account because of its e-mail address
        this.takenEmail = await this.#getTypedEmailIfTaken(code)
        if (isCustomerWaiting()) this.#showError(message)
        return
      }
      const isNewAccount = true
      void ClientRepository.setPrivacy(code, { ...consent, termoAceite: true }, isNewAccount)
      const isSignedIn = isCustomerWaiting() && (await this.#signIn(code, typePerson))
      if (isSignedIn) return this.close()
      // show this even if the customer has gone back meanwhile
      notice.showError('Sua conta foi criada. Entre com a sua senha.')
      if (isCustomerWaiting()) this.#openPasswordStepFor({ code, name, email, typePerson })
    })

  #openPasswordStepFor(account: AccountModel) {
    this.login = account.email.trim()
    this.account = account
    this.steps = ['entry', 'password']
  }

  /**
   * Runs a request, or does nothing if another one is still running. `isCustomerWaiting` returns false after the customer has
   * gone back or closed the page.
   */
  async #runUnlessBusy(work: (isCustomerWaiting: () => boolean) => Promise<unknown>) {
    if (this.isBusy) return
    const isCustomerWaiting = this.#startRequest()
    this.isBusy = true
    this.fieldError = ''
    this.notifyListeners()
    try {
      await work(isCustomerWaiting)
    } catch (error) {
      const failure = await diagnoseError(error)
      if (isCustomerWaiting()) this.#showError(describeFailure(failure, defaultFailureText))
    } finally {
      // after the customer has gone back, don't change `isBusy`: it may be true for a newer request
      if (isCustomerWaiting()) {
        this.isBusy = false
        this.notifyListeners()
      }
    }
  }

  #showError(message = '') {
    if (!this.isDisposed) showError(message || defaultFailureText)
  }
}
