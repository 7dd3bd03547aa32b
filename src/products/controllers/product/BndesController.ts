import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { applyMask, masks } from '#/core/utils/masks'
import { type CallRequestOutcome, sendPhoneCallRequest } from '#/products/controllers/callRequest'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import * as ProductRepository from '#/products/repository/ProductRepository'

/** The form in which a customer asks for a call about financing a product. If sending fails, their texts stay in the fields. */
export class BndesController extends ChangeNotifier {
  name = ''
  phone = ''
  email = ''
  isSending = false
  /** The outcome of the request. The page shows it instead of the form. */
  outcome?: CallRequestOutcome

  constructor(readonly product: ProductDetailModel) {
    super()
    const { user } = scope.userController
    if (!user) return
    this.name = user.newName
    this.email = user.email
    const hasPhone = user.ddd && user.phone
    this.phone = hasPhone ? user.ddd + user.phone : ''
  }

  setFields(typed: Partial<Pick<BndesController, 'name' | 'phone' | 'email'>>) {
    Object.assign(this, typed)
    this.notifyListeners()
  }

  /** Asks the store to call the customer about a loan for the product. BNDES is a public bank that gives such loans. */
  sendBndes = () =>
    this.runWithFlag('isSending', async () => {
      const applicant = { email: this.email.trim(), nome: this.name.trim(), telefone: applyMask(this.phone, masks.phone) }
      this.outcome = await sendPhoneCallRequest(() => ProductRepository.sendBndes(applicant, this.product))
    })

  clearOutcome = () => {
    this.outcome = undefined
    this.notifyListeners()
  }
}
