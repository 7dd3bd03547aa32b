/*
 * Checks the typed text of each card field and returns a message for the first rule it breaks, or
 * undefined if it passes. An empty text is tested first, so it gets the required-field message
 * rather than one about its format.
 */
import { shopClock } from '#/core/functions/dates'
import { validateCPF } from '#/core/functions/validators'
import { masks } from '#/core/utils/masks'

// What is wrong with what is typed of a card, if anything.

const missing = 'Campo obrigatório!'

export function numberFault(text: string) {
  const digits = text.replace(/\s/g, '')
  if (!digits) return missing
  if (digits.length < 14) return 'Cartão inválido'
}

export function holderFault(text: string) {
  const { length } = text.trim()
  if (!length) return missing
  if (length < 5) return 'Nome inválido'
  if (length > 28) return 'Nome do cartão não pode conter mais que 30 caracteres'
}

/** Cards hold to the end of their month. */
export function validityFault(text: string) {
  if (!text.trim()) return missing
  if (text.length !== masks.validity.length) return 'Ex: 01/20'
  const [month = 0, year = 0] = text.split('/').map(Number)
  const now = shopClock()
  const thisYear = now.year % 100
  // Years are compared by their last two digits: in 2027, 12/26 fails here whatever its month.
  if (year < thisYear) return 'Ano inválido'
  if (month < 1 || month > 12 || (year === thisYear && month < now.month)) return 'Mês inválido!'
}

export function codeFault(text: string) {
  if (!text.trim()) return missing
  if (text.trim().length < 3) return 'Dígito inválido'
}

export function documentFault(text: string) {
  if (!text.trim()) return missing
  if (!validateCPF(text)) return 'CPF inválido'
}

export function phoneFault(text: string) {
  if (!text.trim()) return missing
  // The length includes brackets and spaces: (11) 9876543 has 12 characters and fails, (11)
  // 98765432 has 13 and passes.
  if (text.length < masks.landline.length - 1) return 'Número inválido'
}
