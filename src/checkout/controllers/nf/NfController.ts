import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { validateCPF, validatePhone } from '#/core/functions/validators'
import { PhoneModel } from '#/core/models/PhoneModel'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { masked, masks } from '#/core/utils/masks'
import { closePage, replace, stack } from '#/routes/stack'
import { isOnRecord } from '#/user/repository/customer'
import { settled } from '#/user/repository/outcome'

/** Whom a person's invoice is made out to. */
export class NfController extends ChangeNotifier {
  typed: ReturnType<typeof dataOf>
  isSaving = false

  constructor(
    readonly page: string,
    readonly user: UserModel,
    /** The review is below; else the payment step, and the review follows. */
    readonly fromSummary: boolean,
  ) {
    super()
    this.typed = dataOf(user, fromSummary)
  }

  set = (typed: Partial<ReturnType<typeof dataOf>>) => {
    this.typed = { ...this.typed, ...typed }
    this.notifyListeners()
  }

  continueNF = () =>
    this.during('isSaving', async () => {
      const { name, cpf, phone, isRuralProducer, stateRegistration } = this.typed
      const { ddd, telefone } = PhoneModel.fromText(phone)
      const data = {
        codCliente: String(this.user.idClient),
        nome: name.trim(),
        cpf: cpf.replace(/\D/g, ''),
        produtorRural: isRuralProducer,
        ie: stateRegistration.trim(),
      }
      const sent = {
        nameNF: data.nome,
        documentNF: data.cpf,
        documentNFPersonalized: masked(data.cpf, masks.cpf),
        dddNF: ddd,
        phoneNF: telefone,
        ruralProducerNF: data.produtorRural,
        ieNF: data.ie,
      }
      const { isDone, fault } = await settled({
        ask: () => CheckoutRepository.cadNfe({ ddd, telefone }, data),
        holds: () => isOnRecord(this.user.idClient, sent),
      })
      if (!isDone) return OurSnackbar.snackBarOf(true, fault || 'Falha ao atualizar dados da nota fiscal')

      OurSnackbar.snackBarOf(false, 'Dados da nota fiscal atualizados com sucesso')
      const { userController } = scope
      // the review shows them at once, though the customer's data can't be read anew
      if (userController.user?.idClient === this.user.idClient) {
        Object.assign(userController.user, sent)
        userController.notifyListeners()
        void userController.updateUser(this.user.idClient)
      }
      if (this.fromSummary) closePage(this.page)
      else if (stack.top?.id === this.page) void replace('OrderSummaryPage')
    })
}

/** From the review: what invoices say now. Before it: who the customer is, without the CPF that is still to be given. */
function dataOf(user: UserModel, fromSummary: boolean) {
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

export function nameFault(text: string) {
  const { length } = text.trim()
  if (!length) return 'Preencha esse campo!'
  if (length < 5) return 'Mínimo 5 caracteres!'
  if (length > 40) return 'Máximo 40 caracteres!!'
}

export function cpfFault(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  if (!validateCPF(text)) return 'CPF inválido'
}

export const phoneFault = (text: string) => (validatePhone(text) ? undefined : 'Telefone inválido')

export const stateRegistrationFault = (text: string) => (text.trim() ? undefined : 'Preencha esse campo!')
