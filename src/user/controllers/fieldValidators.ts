import {
  validateCNPJ,
  validateCorporateName,
  validateCPF,
  validateEmail,
  validateNameAndBuyerName,
  validatePhone,
} from '#/core/functions/validators'
import { removeMask } from '#/core/utils/masks'

/** The text that a form shows at an invalid field. Undefined if the field is valid. */
export type FieldError = string | undefined

/** Turns "José D’Ávila" into "Jose DAvila". Use it before a name is sent: the services accept neither accents nor apostrophes. */
export const stripAccents = (text: string) =>
  text
    .normalize('NFD')
    // keyboards write an apostrophe in several ways, also as an accent without a letter
    .replace(/[\p{M}'’‘´`]/gu, '')
    .trim()

/**
 * Removes the separators from a tax id (CPF or CNPJ): "12.abc.345/01de-35" becomes "12ABC34501DE35". Also removes the word before
 * a pasted one: "CPF: 529.982.247-25" becomes "52998224725".
 */
export const toPlainDocument = (text: string) => removeMask(text.replace(/^\s*(?:cpf|cnpj)\b/i, '')).toUpperCase()

/** Words that can't be a surname alone: "Maria da" is incomplete. */
const surnamePrefixes = ['de', 'da', 'do', 'di']

/** Checks a full name: a private customer's, or that of the person who buys for a company. It may have accents. */
export function validateNameField(text: string): FieldError {
  const name = stripAccents(text)
  if (!name) return 'Preencha esse campo!'
  const hasOnlyLetters = validateNameAndBuyerName(name)
  if (!hasOnlyLetters) return 'Informe apenas letras!'
  if (name.length > 40) return 'Máximo 40 caracteres!'
  // "Ana Sá" is a full name, but "Ana", "Ana S" and "Ana de" aren't
  const [firstName = '', ...otherNames] = name.split(' ')
  const hasSurname = otherNames.some(part => part.length >= 2 && !surnamePrefixes.includes(part.toLowerCase()))
  if (firstName.length < 3 || !hasSurname) return 'Digite seu nome e sobrenome!'
}

/** Checks a company's name. It may have accents. */
export function validateCorporateNameField(text: string): FieldError {
  const name = stripAccents(text)
  if (!name) return 'Preencha esse campo!'
  if (!validateCorporateName(name)) return 'Não é permitido caracteres especiais'
}

export function validatePhoneField(text: string): FieldError {
  // The hyphen stays, and counts as one of the ten characters. So nine digits pass here, but `validatePhone` refuses them.
  const phone = text.replace(/[()\s]/g, '')
  if (!phone) return 'Informe um telefone'
  if (phone.length < 10) return 'Informe um telefone válido.'
  if (!validatePhone(text)) return 'Telefone inválido.'
}

export function validateCpfField(text: string): FieldError {
  if (!text.trim()) return 'Informe um CPF'
  if (!validateCPF(text)) return 'CPF inválido.'
}

export function validateCnpjField(text: string): FieldError {
  if (!text.trim()) return 'Preencha esse campo!'
  if (!validateCNPJ(text.replace(/\s/g, ''))) return 'CNPJ inválido.'
}

export function validateHouseNumberField(text: string): FieldError {
  if (!text.trim()) return 'Preencha esse campo!'
  if (text.trim().length > 5) return 'Máximo 5 caracteres!'
}

export function validateEmailField(text: string): FieldError {
  if (!text.trim()) return 'Preencha esse campo!'
  if (!validateEmail(text.trim())) return 'Informe um email válido.'
}

/** For the e-mail address, CPF or CNPJ with which a customer signs in. */
export function validateLoginField(text: string): FieldError {
  if (!text.trim()) return 'Preencha esse campo!'
  // a CPF or CNPJ (tax id of a person or company) contains digits, so a text without digits counts as an e-mail address
  const isEmail = text.includes('@') || !/\d/.test(text)
  if (isEmail) return validateEmailField(text)
  const document = toPlainDocument(text)
  // a CPF has 11 digits and no letters
  const isCnpj = document.length > 11 || /[A-Z]/.test(document)
  return isCnpj ? validateCnpjField(text) : validateCpfField(document)
}
