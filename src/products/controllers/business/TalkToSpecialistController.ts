import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { escapeHtml } from '#/core/functions/escapeHtml'
import { applyMask, masks } from '#/core/utils/masks'
import { formatMoney } from '#/core/utils/money'
import { sendPhoneCallRequest } from '#/products/controllers/callRequest'
import type { BuildBusinessListProducts, BuildBusinessProduct } from '#/products/models/business/BuildBusinessListProducts'
import { createIncident } from '#/user/repository/serviceDesk'

/** A kit of products that a customer wants to finance. */
export interface KitToFinance {
  listProducts: BuildBusinessListProducts[]
  /** The total price in cash. Undefined if it isn't loaded yet, or couldn't be loaded. */
  price?: number
}

/** The service desk's codes for a ticket that asks for a call. `contact` is the same for all customers. */
const incidentCodes = { contact: 68702, product: 312, category: 104 }

/** The form in which a customer asks for a call: from a specialist, or about financing a kit. */
export class TalkToSpecialistController extends ChangeNotifier {
  name = ''
  phone = ''
  isSending = false

  constructor(readonly kit?: KitToFinance) {
    super()
    const { user } = scope.userController
    this.name = user?.newName ?? ''
    this.phone = user?.ddd ? user.ddd + user.phone : ''
  }

  setFields(typed: Partial<Pick<TalkToSpecialistController, 'name' | 'phone'>>) {
    Object.assign(this, typed)
    this.notifyListeners()
  }

  /** Returns the outcome of the request. Undefined for a second tap while the request is being sent. */
  sendForm = () =>
    this.runWithFlag('isSending', () => {
      const topic = this.kit ? 'Financiar meu Negócio' : 'Fale com o Especialista'
      const subject = `HOTSITE – Monte seu Negócio – ${topic}`
      return sendPhoneCallRequest(() => createIncident({ ...incidentCodes, subject, text: this.#requestHtml }))
    })

  get #requestHtml() {
    const introduction = '<p>Solicitação feita pelo Monte seu negócio, ligar para o cliente abaixo:</p>'
    const name = `<p><b>Nome: </b>${escapeHtml(this.name)}</p>`
    const phone = `<p><b>Telefone: </b>${applyMask(this.phone, masks.phone)}</p>`
    const kit = this.kit ? formatKitAsHtml(this.kit) : ''
    return introduction + name + phone + kit
  }
}

function formatKitAsHtml({ listProducts, price }: KitToFinance) {
  const products = listProducts.flatMap(category => category.products).map(formatProductAsHtml)
  const total = price === undefined ? '' : `<p><b>Valor Total à vista dos produtos: </b>${formatMoney(price)}</p>`
  return products.join('') + total
}

const formatProductAsHtml = ({ idProduct, name, qtdSelected }: BuildBusinessProduct) =>
  `<p><b>Código Produto: </b>${idProduct} - <b>Nome: </b>${escapeHtml(name)} - <b>Quantidade: </b>${qtdSelected}</p>`

/** Returns the error text for the phone number. Undefined if the number is valid. */
export function validatePhoneField(text: string) {
  const number = text.replace(/[()\s]/g, '')
  if (number.length < 10) return 'Preencha esse campo!'
  const hasSixEqualDigits = /(\d)\1{5}/.test(number)
  if (hasSixEqualDigits) return 'Telefone inválido'
}
