import {
  validateCNPJ,
  validateCorporateName,
  validateCPF,
  validateEmail,
  validateNameAndBuyerName,
  validatePhone,
} from '#/core/functions/validators'

// Each function returns an error text for a field of the customer's own data, or undefined if the field is valid.

/** Removes the accents of a typed name. Use it before validating and sending, because the services accept no accents. */
export const stripAccents = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').trim()

/** For the name of a person, or of a company's buyer. */
export function validateNameField(text: string) {
  const name = text.trim()
  if (!name) return 'Preencha esse campo!'
  if (name.replace(/\s/g, '').length < 6) return 'Digite seu nome e sobrenome!'
  if (!validateNameAndBuyerName(name)) return 'Informe apenas letras!'
  if (name.length > 40) return 'Máximo 40 caracteres!'
  const [firstName = '', ...otherNames] = name.split(' ')
  const hasSurname = otherNames.some(part => part.length >= 3)
  if (firstName.length < 3 || !hasSurname) return 'Digite seu nome e sobrenome!'
}

export function validateCorporateNameField(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  if (!validateCorporateName(text)) return 'Não é permitido caracteres especiais'
}

export function validatePhoneField(text: string) {
  const digits = text.replace(/[()\s]/g, '')
  if (!digits) return 'Informe um telefone'
  if (digits.length < 10) return 'Informe um telefone válido.'
  if (!validatePhone(text)) return 'Telefone inválido.'
}

export function validateCpfField(text: string) {
  if (!text.trim()) return 'Informe um CPF'
  if (!validateCPF(text)) return 'CPF inválido.'
}

export function validateCnpjField(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  if (!validateCNPJ(text.replace(/\s/g, ''))) return 'CNPJ inválido.'
}

export function validateEmailField(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  if (!validateEmail(text.trim())) return 'Informe um email válido.'
}

/** For the e-mail address, CPF or CNPJ with which a customer signs in. */
export function validateLoginField(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  // a CPF or CNPJ always contains digits
  const isEmail = text.includes('@') || !/\d/.test(text)
  if (isEmail) return validateEmailField(text)
  // a CPF has 11 digits and no letters
  const isCnpj = text.replace(/\D/g, '').length > 11 || /[a-z]/i.test(text)
  return isCnpj ? validateCnpjField(text) : validateCpfField(text)
}
