import { scope } from '#/appConfig/scope'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import { faultOf } from '#/core/models/Found'
import { PhoneModel } from '#/core/models/PhoneModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { failureOf } from '#/core/repository/http'
import { type SocialProvider, socialSignIn } from '#/platform/socialSignIn'
import { passwordChange } from '#/user/controllers/passwordChange'
import { withoutAccents } from '#/user/controllers/personalData'
import type { AccountModel } from '#/user/repository/accounts'
import * as ClientRepository from '#/user/repository/ClientRepository'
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

  /** Either opens the account's password to a change, and is forgotten with the page. */
  #password = ''
  #accessKey = ''
  #changePassword?: ReturnType<typeof passwordChange>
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
      this.#password = password.trim()
      this.#changePassword = passwordChange(code)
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
      this.#accessKey = key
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
      const { isDone, message } = this.#accessKey
        ? await ClientRepository.changePasswordWithKey(code, this.#accessKey, password.trim())
        : await this.#changePassword!(this.#password, password.trim())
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
    const email = this.newAccount.email.trim()
    const accounts = await ClientRepository.findUserByEmail(email).catch(() => undefined)
    if (!accounts?.length) return
    this.takenEmail = email
    this.notifyListeners()
  }

  createAccount = () =>
    this.#run(async isWanted => {
      const { typePerson, corporateName, name, document, email, phone, password, consent } = this.newAccount
      const outcome = await ClientRepository.createAccount({
        tipoPessoa: typePerson,
        nomeRazaoSocial: withoutAccents(typePerson === 'J' ? corporateName : name),
        nomeComprador: typePerson === 'J' ? withoutAccents(name) : undefined,
        documento: document.replace(/[^a-z\d]/gi, '').toUpperCase(),
        email: email.trim(),
        phone: PhoneModel.fromText(phone),
        senha: password.trim(),
      }).catch(() => undefined)
      const code = outcome?.response ? outcome.value.integer('codCliente', null) : await this.#findCreated()
      if (!code) return isWanted() && this.#fail(outcome?.message)
      void keepConsent(code, consent)
      if (isWanted() && !(await this.#enter(code, typePerson))) {
        this.account = { code, name, email, typePerson }
        this.steps = ['entry', 'password']
        this.#fail('Sua conta foi criada. Entre com a sua senha.')
      }
    })

  /** The account may be there though the answer was lost, or a second try refused: then its new password opens it. */
  async #findCreated() {
    const { typePerson, email, password } = this.newAccount
    const accounts = await ClientRepository.findUserByEmail(email.trim())
    const account = accounts?.find(each => each.typePerson === typePerson)
    const outcome = account && (await ClientRepository.signIn(account.code, password.trim()))
    if (outcome?.response) return account!.code
    if (accounts?.length) this.takenEmail = email.trim()
  }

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

/** What else stands there stays: the account may be an old one of theirs. */
async function keepConsent(code: number, consent: typeof newAccount.consent) {
  const { value: before } = await ClientRepository.getPrivacy(code)
  const terms = { termoAceite: true, termoSorteio: !!before?.termoSorteio }
  await ClientRepository.setPrivacy(code, { ...consent, ...terms }).catch(() => undefined)
}
