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

type InvoiceForm = ReturnType<typeof prefillFormWithSavedRecipient>

/** The form in which a person enters to whom their invoices are made out. Companies don't have this form. */
export class NfController extends ChangeNotifier {
  formData: InvoiceForm
  isSaving = false
  #getTouchedFields: (now: UserNfModel) => Partial<UserNfModel>

  constructor(
    readonly page: string,
    readonly user: UserModel,
    /** True if the form was opened from the order review. Otherwise the order review opens after saving. */
    readonly fromSummary: boolean,
  ) {
    super()
    const isRecipientSaved = fromSummary && !!user.documentNF
    this.formData = isRecipientSaved ? prefillFormWithSavedRecipient(user) : prefillFormWithCustomer(user, fromSummary)
    // If the form shows no saved recipient, all fields count as changed, so that the prefilled ones are saved too.
    const savedData = isRecipientSaved ? toInvoiceData(this.formData) : {}
    // The fields of each array below are saved together, even if only one was changed. Otherwise, if the customer has entered
    // another person on another phone, the name typed here could be saved beside that person's CPF.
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
  continueNF = () =>
    this.runWithFlag('isSaving', async () => {
      const { idClient } = this.user
      const notice = prepareCustomerNotice()
      const form = toInvoiceData(this.formData)
      const changedFields = this.#getTouchedFields(form)
      // `record` contains all fields as the service has saved them. It is missing only after a failure.
      const { isDone, fault, record: savedData = form } = await CheckoutRepository.cadNfe(idClient, changedFields)
      if (!isDone) return notice.showError(fault || 'Falha ao atualizar dados da nota fiscal')

      setInvoiceDataAndReloadUser(idClient, savedData)
      // Only changed fields were sent. The customer may have changed the others on another phone, so compare the saved data with
      // the form.
      const hasOtherRecipient = savedData.nameNF !== form.nameNF || savedData.documentNF !== form.documentNF
      if (hasOtherRecipient) notice.showError(getInvoiceChangedMessage())
      else notice.showInfo('Dados da nota fiscal atualizados com sucesso')
      if (this.fromSummary) closePage(this.page)
      else if (stack.top?.id === this.page) void replace('OrderSummaryPage')
    })
}

function setInvoiceDataAndReloadUser(idClient: number, record: UserNfModel) {
  const { userController } = scope
  // The customer may have signed out while the form was being saved.
  if (userController.user?.idClient !== idClient) return
  const { nameNF, documentNF, dddNF, phoneNF, ruralProducerNF, ieNF } = record
  const documentNFPersonalized = applyMask(documentNF, masks.cpf)
  // The service has saved these data, so show them at once. `updateUser` then loads the whole record, which may take long.
  Object.assign(userController.user, { nameNF, documentNF, documentNFPersonalized, dddNF, phoneNF, ruralProducerNF, ieNF })
  userController.notifyListeners()
  void userController.updateUser(idClient)
}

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

const prefillFormWithSavedRecipient = (user: UserModel) => ({
  name: user.nameNF,
  cpf: user.documentNF,
  phone: user.dddNF + user.phoneNF,
  isRuralProducer: user.ruralProducerNF,
  stateRegistration: user.ruralProducerNF ? user.ieNF : '',
})

function prefillFormWithCustomer(user: UserModel, isOpenedFromReview: boolean): InvoiceForm {
  const nameAndPhone = { name: user.name, phone: user.ddd + user.phone }
  // Before the order review, this form opens only if the customer's record has no CPF. So the customer has to enter one.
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
