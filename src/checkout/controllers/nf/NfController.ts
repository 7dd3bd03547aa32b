import { scope } from '#/appConfig/scope'
import type { UserNfModel } from '#/checkout/models/UserNfModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { validateCPF, validatePhone } from '#/core/functions/validators'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { applyMask, masks } from '#/core/utils/masks'
import { closePage, replace, stack } from '#/routes/stack'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import { getInvoiceChangedMessage } from '../goBackToStep'

type InvoiceForm = ReturnType<typeof getFormOfSavedRecipient>

/** The form in which a person enters to whom their invoices are made out. Companies don't have this form. */
export class NfController extends ChangeNotifier {
  formData: InvoiceForm
  isSaving = false
  #getTouchedFields: (now: UserNfModel) => Partial<UserNfModel>

  constructor(
    readonly page: string,
    readonly user: UserModel,
    /** True if the form was opened from the order review: saving then leads back there. If false, saving opens the review. */
    readonly fromSummary: boolean,
  ) {
    super()
    const isRecipientSaved = fromSummary && !!user.documentNF
    this.formData = isRecipientSaved ? getFormOfSavedRecipient(user) : getFormOfCustomer(user, fromSummary)
    // If the form shows no saved recipient, all fields count as changed, so that the prefilled ones are saved too.
    const savedData = isRecipientSaved ? toInvoiceData(this.formData) : {}
    // The fields of each array below are sent together, even if only one was changed. Otherwise a name typed here could be saved
    // beside the CPF (tax number) of another person, whom the customer has entered on another device.
    this.#getTouchedFields = trackTouchedFields(
      savedData,
      ['nameNF', 'documentNF'],
      ['dddNF', 'phoneNF'],
      ['ruralProducerNF', 'ieNF'],
    )
  }

  setFields = (changes: Partial<InvoiceForm>) => {
    this.formData = { ...this.formData, ...changes }
    this.notifyListeners()
  }

  /** Saves the form. Then opens the order review, or returns to it. */
  continueNF = () => this.runWithFlag('isSaving', () => this.#saveFormAndOpenReview())

  async #saveFormAndOpenReview() {
    const { idClient } = this.user
    const notice = prepareCustomerNotice()
    const form = toInvoiceData(this.formData)
    const { isDone, fault, record: savedCustomer } = await CheckoutRepository.cadNfe(idClient, this.#getTouchedFields(form))
    const isSaved = isDone && savedCustomer
    if (!isSaved) return notice.showError(fault || 'Falha ao atualizar dados da nota fiscal')

    const { user } = scope.userController
    const isSameCustomer = user?.idClient === idClient // they may have signed out while the form was being saved
    if (!isSameCustomer) return
    showInvoiceDataAndReloadUser(user, savedCustomer)
    // If the name and the CPF weren't changed here, they weren't sent. The saved ones may then be others, from another device.
    if (hasSameRecipient(savedCustomer, form)) notice.showInfo('Dados da nota fiscal atualizados com sucesso')
    else notice.showError(getInvoiceChangedMessage())
    this.#openOrderReview()
  }

  #openOrderReview() {
    const isReviewBelow = this.fromSummary
    if (isReviewBelow) closePage(this.page)
    else if (stack.top?.id === this.page) void replace('OrderSummaryPage')
  }
}

const hasSameRecipient = (savedCustomer: UserModel, form: UserNfModel) =>
  savedCustomer.nameNF === form.nameNF && savedCustomer.documentNF === form.documentNF

function showInvoiceDataAndReloadUser(user: UserModel, savedCustomer: UserModel) {
  const { userController } = scope
  // Show the saved data at once. `updateUser` then loads the whole record, which may take long.
  const documentNFPersonalized = applyMask(savedCustomer.documentNF, masks.cpf)
  Object.assign(user, pickInvoiceData(savedCustomer), { documentNFPersonalized })
  userController.notifyListeners()
  void userController.updateUser(user.idClient)
}

const pickInvoiceData = ({ nameNF, documentNF, dddNF, phoneNF, ruralProducerNF, ieNF }: UserModel): UserNfModel => ({
  nameNF,
  documentNF,
  dddNF,
  phoneNF,
  ruralProducerNF,
  ieNF,
})

function toInvoiceData({ name, cpf, phone, isRuralProducer, stateRegistration }: InvoiceForm): UserNfModel {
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

const getFormOfSavedRecipient = (user: UserModel) => ({
  name: user.nameNF,
  cpf: user.documentNF,
  phone: user.dddNF + user.phoneNF,
  isRuralProducer: user.ruralProducerNF,
  stateRegistration: user.ruralProducerNF ? user.ieNF : '',
})

function getFormOfCustomer(user: UserModel, isOpenedFromReview: boolean): InvoiceForm {
  const nameAndPhone = { name: user.name, phone: user.ddd + user.phone }
  // before the review, this form opens only for customers whose record has no CPF (tax number), so there is none to fill in
  if (!isOpenedFromReview) return { ...nameAndPhone, cpf: '', isRuralProducer: false, stateRegistration: '' }
  const { document: cpf, ruralProducerBit: isRuralProducer, rgIE } = user
  return { ...nameAndPhone, cpf, isRuralProducer, stateRegistration: isRuralProducer ? rgIE : '' }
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
