import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { escapeHtml } from '#/core/functions/escapeHtml'
import { applyMask, masks } from '#/core/utils/masks'
import { formatMoney } from '#/core/utils/money'
import { sendCallRequest } from '#/products/controllers/callRequest'
import type { BuildBusinessListProducts } from '#/products/models/business/BuildBusinessListProducts'
import { createIncident } from '#/user/repository/serviceDesk'

/** A kit that a customer wants to pay over time. */
export interface KitToFinance {
  listProducts: BuildBusinessListProducts[]
  /** In one payment, when it is known. */
  price?: number
}

/** Takes the requests of the shop's special pages at the service desk. */
const incidentCodes = { contact: 68702, product: 312, category: 104 }

/** A request to be called back: by a specialist, or about financing a kit. */
export class TalkToSpecialistController extends ChangeNotifier {
  name = ''
  phone = ''
  isSending = false

  constructor(readonly kit?: KitToFinance) {
    super()
    const { user } = scope.userController
    this.name = user?.newName ?? ''
    this.phone = (user?.ddd && user.ddd + user.phone) || ''
  }

  setFields(typed: Partial<Pick<TalkToSpecialistController, 'name' | 'phone'>>) {
    Object.assign(this, typed)
    this.notifyListeners()
  }

  /** What became of it; none for a second tap. */
  sendRequest = () =>
    this.runWithFlag('isSending', () => {
      const topic = this.kit ? 'Financiar meu Negócio' : 'Fale com o Especialista'
      const subject = `HOTSITE – Monte seu Negócio – ${topic}`
      return sendCallRequest(() => createIncident({ ...incidentCodes, subject, text: this.#requestText }))
    })

  get #requestText() {
    return [
      '<p>Solicitação feita pelo Monte seu negócio, ligar para o cliente abaixo:</p>',
      `<p><b>Nome: </b>${escapeHtml(this.name)}</p>`,
      `<p><b>Telefone: </b>${applyMask(this.phone, masks.phone)}</p>`,
      ...(this.kit ? formatKit(this.kit) : []),
    ].join('')
  }
}

const formatKit = ({ listProducts, price }: KitToFinance) => [
  ...listProducts
    .flatMap(({ products }) => products)
    .map(
      ({ idProduct, name, qtdSelected }) =>
        `<p><b>Código Produto: </b>${idProduct} - <b>Nome: </b>${escapeHtml(name)} - <b>Quantidade: </b>${qtdSelected}</p>`,
    ),
  ...(price === undefined ? [] : [`<p><b>Valor Total à vista dos produtos: </b>${formatMoney(price)}</p>`]),
]

/** What is wrong with the number to be called, if anything. */
export function validatePhoneField(text: string) {
  const number = text.replace(/[()\s]/g, '')
  if (number.length < 10) return 'Preencha esse campo!'
  if (/(\d)\1{5}/.test(number)) return 'Telefone inválido'
}
