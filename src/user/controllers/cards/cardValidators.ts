import { getShopDateParts } from '#/core/functions/dates'
import { validateCPF } from '#/core/functions/validators'
import { masks } from '#/core/utils/masks'
import type { FieldError } from '#/user/controllers/fieldValidators'

const requiredFieldText = 'Campo obrigatório!'

export function validateCardNumber(text: string): FieldError {
  const digits = text.replace(/\s/g, '')
  if (!digits) return requiredFieldText
  if (digits.length < 14) return 'Cartão inválido'
}

export function validateCardHolder(text: string): FieldError {
  const { length } = text.trim()
  if (!length) return requiredFieldText
  if (length < 5) return 'Nome inválido'
  // the store has chosen both the limit of 28 and this text with 30, so the app keeps them although they don't match
  if (length > 28) return 'Nome do cartão não pode conter mais que 30 caracteres'
}

/** A card is still valid in its last month. */
export function validateCardExpiry(text: string): FieldError {
  if (!text.trim()) return requiredFieldText
  if (text.length !== masks.validity.length) return 'Ex: 01/20'
  const [month = 0, year = 0] = text.split('/').map(Number)
  const now = getShopDateParts()
  const thisYear = now.year % 100
  if (year < thisYear) return 'Ano inválido'
  const isExpired = year === thisYear && month < now.month
  if (month < 1 || month > 12 || isExpired) return 'Mês inválido!'
}

export function validateSecurityCode(text: string): FieldError {
  if (!text.trim()) return requiredFieldText
  if (text.trim().length < 3) return 'Dígito inválido'
}

export function validateHolderCpf(text: string): FieldError {
  if (!text.trim()) return requiredFieldText
  if (!validateCPF(text)) return 'CPF inválido'
}

export function validateHolderPhone(text: string): FieldError {
  if (!text.trim()) return requiredFieldText
  // the shortest phone numbers are those of landlines: 10 digits with the area code
  const digits = text.replace(/\D/g, '')
  if (digits.length < 10) return 'Número inválido'
}
