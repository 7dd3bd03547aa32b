import { ChangeNotifier } from '#/core/ChangeNotifier'
import { validateEmail } from '#/core/functions/validators'
import type { UserModel } from '#/core/models/UserModel'
import type { FieldError } from '#/user/controllers/fieldValidators'
import { findUserByEmail } from '#/user/repository/accounts'
import { findEmailOracle as isEmailAtServiceDesk } from '#/user/repository/serviceDesk'

/** For comparisons: phones add blanks behind an e-mail address and a capital letter at its start, which don't matter. */
const normalizeEmail = (text: string) => text.trim().toLowerCase()

/** The form for a new e-mail address. The customer must first enter the current one. */
export class EmailFormController extends ChangeNotifier {
  typed = { current: '', email: '', repeated: '' }
  /** New e-mail addresses that were rejected because somebody else has them. */
  #takenEmails = new Set<string>()

  constructor(readonly user: UserModel) {
    super()
  }

  setFields = (part: Partial<typeof this.typed>) => {
    this.typed = { ...this.typed, ...part }
    this.notifyListeners()
  }

  get isCurrentEmailCorrect() {
    return normalizeEmail(this.typed.current) === normalizeEmail(this.user.email)
  }

  get isNewEmailValid() {
    return this.isCurrentEmailCorrect && !this.validateNewEmail(this.typed.email)
  }

  validateCurrentEmail = (text: string): FieldError => {
    const email = normalizeEmail(text)
    if (!email) return 'Preencha esse campo!'
    if (email !== normalizeEmail(this.user.email)) return 'O E-mail atual está incorreto!'
  }

  validateNewEmail = (text: string): FieldError => {
    const email = normalizeEmail(text)
    if (!email) return 'Preencha esse campo!'
    if (email === normalizeEmail(this.user.email)) return 'O novo e-mail não pode ser igual ao e-mail atual.'
    if (!validateEmail(email)) return 'Informe um email válido!'
    if (this.#takenEmails.has(email)) return 'Já existe este e-mail cadastrado.'
  }

  validateRepeatedEmail = (text: string): FieldError => {
    if (!text) return 'Preencha esse campo!'
    if (normalizeEmail(text) !== normalizeEmail(this.typed.email)) return 'O novo E-mail está incorreto!'
  }

  /** Returns false if somebody else has the new address, or if the form isn't valid. */
  checkEmailIsFree = async () => {
    if (!this.isNewEmailValid) return false
    const email = this.typed.email.trim()
    // The store and the service desk each have their own list of addresses. If one doesn't answer, the address counts as free
    // there, so that the customer can go on.
    const accounts = await findUserByEmail(email).catch(() => undefined)
    const isTakenInStore = accounts?.some(({ code }) => code !== this.user.idClient)
    const isTaken = isTakenInStore || !!(await isEmailAtServiceDesk(email)) // undefined without an answer
    if (isTaken) this.#takenEmails.add(normalizeEmail(email))
    this.notifyListeners()
    return !isTaken
  }
}
