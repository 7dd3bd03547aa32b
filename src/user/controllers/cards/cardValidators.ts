import { getShopDateParts } from '#/core/functions/dates'
import { validateCPF } from '#/core/functions/validators'
import { masks } from '#/core/utils/masks'

// Each function returns an error text for a field of a card, or undefined if the field is valid.

const requiredFieldText = 'Campo obrigatório!'

export function validateCardNumber(text: string) {
  const digits = text.replace(/\s/g, '')
  if (!digits) return requiredFieldText
  if (digits.length < 14) return 'Cartão inválido'
}

export function validateCardHolder(text: string) {
  const { length } = text.trim()
  if (!length) return requiredFieldText
  if (length < 5) return 'Nome inválido'
  if (length > 28) return 'Nome do cartão não pode conter mais que 30 caracteres'
}

/** A card is still valid in its last month. */
export function validateCardExpiry(text: string) {
  if (!text.trim()) return requiredFieldText
  if (text.length !== masks.validity.length) return 'Ex: 01/20'
  const [month = 0, year = 0] = text.split('/').map(Number)
  const now = getShopDateParts()
  const thisYear = now.year % 100
  if (year < thisYear) return 'Ano inválido'
  const isExpired = year === thisYear && month < now.month
  if (month < 1 || month > 12 || isExpired) return 'Mês inválido!'
}

export function validateSecurityCode(text: string) {
  if (!text.trim()) return requiredFieldText
  if (text.trim().length < 3) return 'Dígito inválido'
}

export function validateHolderCpf(text: string) {
  if (!text.trim()) return requiredFieldText
  if (!validateCPF(text)) return 'CPF inválido'
}

export function validateHolderPhone(text: string) {
  if (!text.trim()) return requiredFieldText
  if (text.length < masks.landline.length - 1) return 'Número inválido'
}
