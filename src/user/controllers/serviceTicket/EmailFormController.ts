import { ChangeNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import { findUserByEmail } from '#/user/repository/accounts'
import { findEmailOracle } from '#/user/repository/serviceDesk'

const isEmail = (text: string) => /^[\w\-.]+@[a-z\d]+\.[a-z]+\S*$/i.test(text)

/** Another e-mail: who knows the current one may enter it, and repeats it. */
export class EmailFormController extends ChangeNotifier {
  typed = { current: '', email: '', repeated: '' }
  /** E-mails that somebody has. */
  #takenEmails = new Set<string>()

  constructor(readonly user: UserModel) {
    super()
  }

  setFields = (part: Partial<typeof this.typed>) => {
    this.typed = { ...this.typed, ...part }
    this.notifyListeners()
  }

  get isCurrentEmailCorrect() {
    return this.typed.current === this.user.email
  }

  get isNewEmailValid() {
    return this.isCurrentEmailCorrect && !this.validateNewEmail(this.typed.email)
  }

  validateCurrentEmail = (text: string) => {
    if (!text) return 'Preencha esse campo!'
    if (text !== this.user.email) return 'O E-mail atual está incorreto!'
  }

  validateNewEmail = (text: string) => {
    const email = text.trim()
    if (!email) return 'Preencha esse campo!'
    if (email === this.user.email) return 'O novo e-mail não pode ser igual ao e-mail atual.'
    if (!isEmail(email)) return 'Informe um email válido!'
    if (this.#takenEmails.has(email)) return 'Já existe este e-mail cadastrado.'
  }

  validateRepeatedEmail = (text: string) => {
    if (!text) return 'Preencha esse campo!'
    if (text !== this.typed.email) return 'O novo E-mail está incorreto!'
  }

  /** Looks the new e-mail up, in the store and at the service desk: who doesn't answer knows nobody. Gives whether it is free. */
  checkEmailIsFree = async () => {
    if (!this.isNewEmailValid) return false
    const email = this.typed.email.trim()
    const accounts = await findUserByEmail(email).catch(() => undefined)
    const isTaken = accounts?.some(({ code }) => code !== this.user.idClient) || !!(await findEmailOracle(email))
    if (isTaken) this.#takenEmails.add(email)
    this.notifyListeners()
    return !isTaken
  }
}
