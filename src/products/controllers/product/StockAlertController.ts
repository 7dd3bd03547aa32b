/*
 * Holds the form's texts, checks them and sends the request. A field shows what was typed or else
 * the account's value, read anew each time, so signing in later still fills it. Saving trims and
 * checks both texts before sending, and reports the result in a notice.
 */
import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { validateEmail } from '#/core/functions/validators'
import { showError, showInfo } from '#/core/OurSnackbar'
import { stockAlert as requestStockAlert } from '#/core/repository/stockAlert'

/** The form in which a customer asks for an e-mail when a sold-out product is available again. */
export class StockAlertController extends ChangeNotifier {
  receiveOffers = false
  errorMessage?: string
  isSaving = false
  /**
   * A missing key means that the customer hasn't changed the field; an empty string means that it
   * was cleared.
   */
  #typed: { name?: string; email?: string } = {}

  constructor(readonly productId: number) {
    super()
  }

  get name() {
    return this.#typed.name ?? scope.userController.user?.newName ?? ''
  }

  get email() {
    return this.#typed.email ?? scope.userController.user?.email ?? ''
  }

  setFields = (typed: { name?: string; email?: string }) => {
    this.#typed = { ...this.#typed, ...typed }
    this.notifyListeners()
  }

  setReceiveOffers = (receiveOffers: boolean) => {
    this.receiveOffers = receiveOffers
    this.notifyListeners()
  }

  saveAlert = () =>
    this.runWithFlag('isSaving', async () => {
      const name = this.name.trim()
      const email = this.email.trim()
      this.errorMessage = getFormError(name, email)
      if (this.errorMessage) return
      // A request that throws is treated like a refusal, so the texts stay for another try.
      const isSaved = await requestStockAlert(email, this.productId, name, this.receiveOffers).catch(() => false)
      if (!isSaved) return showError('Falha ao enviar. Tente novamente')
      showInfo('Assim que o produto estiver em nosso estoque, entraremos em contato com você.')
      // Empty strings, not undefined, so the account's texts don't reappear.
      this.setFields({ name: '', email: '' })
    })
}

/**
 * Expects trimmed texts; returns undefined if both are fine.
 */
function getFormError(name: string, email: string) {
  if (!name && !email) return 'Preencha os campos!'
  if (!name) return 'Preencha o nome!'
  if (!email) return 'Preencha o e-mail!'
  if (!validateEmail(email)) return 'Informe um e-mail válido!'
}
