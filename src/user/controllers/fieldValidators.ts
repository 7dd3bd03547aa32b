import {
  validateCNPJ,
  validateCorporateName,
  validateCPF,
  validateEmail,
  validateNameAndBuyerName,
  validatePhone,
} from '#/core/functions/validators'

// What is wrong with what a customer tells of themselves, if anything.

/** The services take names without accents: validate and send a typed name through this. */
export const stripAccents = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').trim()

/** For a natural person and for a company's buyer. */
export function validateNameField(text: string) {
  const name = text.trim()
  if (!name) return 'Preencha esse campo!'
  if (name.replace(/\s/g, '').length < 6) return 'Digite seu nome e sobrenome!'
  if (!validateNameAndBuyerName(name)) return 'Informe apenas letras!'
  if (name.length > 40) return 'Máximo 40 caracteres!'
  const [first = '', ...others] = name.split(' ')
  if (first.length < 3 || !others.some(part => part.length >= 3)) return 'Digite seu nome e sobrenome!'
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

/** E-mail, CPF or CNPJ: whatever a customer signs in with. */
export function validateLoginField(text: string) {
  if (!text.trim()) return 'Preencha esse campo!'
  // a text without any digit was meant to be an address
  if (text.includes('@') || !/\d/.test(text)) return validateEmailField(text)
  return text.replace(/\D/g, '').length > 11 || /[a-z]/i.test(text) ? validateCnpjField(text) : validateCpfField(text)
}
