import { scope } from '#/appConfig/scope'
import type { UserNfModel } from '#/checkout/models/UserNfModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { validateCPF, validatePhone } from '#/core/functions/validators'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { applyMask, masks } from '#/core/utils/masks'
import { closePage, replace, stack } from '#/routes/stack'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import { changedStepMessages } from '../goBackToStep'

/** Whom a person's invoice is made out to. */
export class NfController extends ChangeNotifier {
  typed: ReturnType<typeof getFormData>
  isSaving = false
  #touched: (now: UserNfModel) => Partial<UserNfModel>

  constructor(
    readonly page: string,
    readonly user: UserModel,
    /** The review is below; else the payment step, and the review follows. */
    readonly fromSummary: boolean,
  ) {
    super()
    this.typed = getFormData(user, fromSummary)
    // what is only filled in for the customer is not on record yet
    const start = fromSummary && user.documentNF ? toInvoiceData(this.typed) : {}
    this.#touched = trackTouchedFields(start, ['nameNF', 'documentNF'], ['dddNF', 'phoneNF'], ['ruralProducerNF', 'ieNF'])
  }

  set = (typed: Partial<ReturnType<typeof getFormData>>) => {
    this.typed = { ...this.typed, ...typed }
    this.notifyListeners()
  }

  continueNF = () =>
    this.runWithFlag('isSaving', async () => {
      const { idClient } = this.user
      const notice = noticeForCurrentCustomer()
      const form = toInvoiceData(this.typed)
      const { isDone, fault, record = form } = await CheckoutRepository.cadNfe(idClient, this.#touched(form))
      if (!isDone) return notice(true, fault || 'Falha ao atualizar dados da nota fiscal')

      const { userController } = scope
      // the review shows them at once, though the customer's data can't be read anew
      if (userController.user?.idClient === idClient) {
        const { nameNF, documentNF, dddNF, phoneNF, ruralProducerNF, ieNF } = record
        const documentNFPersonalized = applyMask(documentNF, masks.cpf)
        Object.assign(userController.user, { nameNF, documentNF, documentNFPersonalized, dddNF, phoneNF, ruralProducerNF, ieNF })
        userController.notifyListeners()
        void userController.updateUser(idClient)
      }
      // another phone may have named somebody else since the form was opened
      const isAsShown = record.nameNF === form.nameNF && record.documentNF === form.documentNF
      notice(!isAsShown, isAsShown ? 'Dados da nota fiscal atualizados com sucesso' : changedStepMessages.review)
      if (this.fromSummary) closePage(this.page)
      else if (stack.top?.id === this.page) void replace('OrderSummaryPage')
    })
}

/** What the customer's record holds once the form is saved. */
function toInvoiceData({ name, cpf, phone, isRuralProducer, stateRegistration }: ReturnType<typeof getFormData>): UserNfModel {
  const { ddd, telefone } = PhoneModel.fromText(phone)
  return {
    nameNF: name.trim(),
    documentNF: cpf.replace(/\D/g, ''),
    dddNF: ddd,
    phoneNF: telefone,
    ruralProducerNF: isRuralProducer,
    ieNF: stateRegistration.trim(),
  }
}

/** From the review: what invoices say now. Before it: who the customer is, without the CPF that is still to be given. */
function getFormData(user: UserModel, fromSummary: boolean) {
  if (fromSummary && user.documentNF) {
    return {
      name: user.nameNF,
      cpf: user.documentNF,
      phone: user.dddNF + user.phoneNF,
      isRuralProducer: user.ruralProducerNF,
      stateRegistration: user.ruralProducerNF ? user.ieNF : '',
    }
  }
  const isRuralProducer = fromSummary && user.ruralProducerBit
  return {
    name: user.name,
    cpf: fromSummary ? user.document : '',
    phone: user.ddd + user.phone,
    isRuralProducer,
    stateRegistration: isRuralProducer ? user.rgIE : '',
  }
}

export function validateNameField(text: string) {
  const { length } = text.trim()
  if (!length) return 'Preencha esse campo!'
  if (length < 5) return 'Mínimo 5 caracteres!'
  if (length > 40) return 'Máximo 40 caracteres!!'
}

export function validateCpfField(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  if (!validateCPF(text)) return 'CPF inválido'
}

export const validatePhoneField = (text: string) => (validatePhone(text) ? undefined : 'Telefone inválido')

export const validateStateRegistration = (text: string) => (text.trim() ? undefined : 'Preencha esse campo!')
