const localPart = /(?:[^<>()[\]\\.,;:@'\s]+(?:\.[^<>()[\]\\.,;:@'\s]+)*|'.+')/
const domain = /(?:\[\d{1,3}(?:\.\d{1,3}){3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})/
const email = new RegExp(`^${localPart.source}@${domain.source}$`, 'i')

export const validateEmail = (text: string) => email.test(text)

/** Accepts an area code with a landline number of 8 digits or a mobile number of 9. */
export const validatePhone = (text: string) => /^(?:1[1-9]|[2-9]\d)(?:[2-5]\d{7}|9\d{8})$/.test(text.replace(/[()\s-]/g, ''))

export function validateCPF(text: string) {
  const digits = text.replace(/[.\s-]/g, '')
  if (!/^\d{11}$/.test(digits) || /^(\d)\1+$/.test(digits)) return false
  // the last two digits are check digits, each for all digits before it
  return [9, 10].every(length => {
    const sum = [...digits.slice(0, length)].reduce((total, digit, index) => total + Number(digit) * (length + 1 - index), 0)
    return ((sum * 10) % 11) % 10 === Number(digits[length])
  })
}

/** Checks only the format. Since July 2026 the first twelve characters may be letters. */
export const validateCNPJ = (text: string) => /[A-Z\d]{2}\.?[A-Z\d]{3}\.?[A-Z\d]{3}\/?[A-Z\d]{4}-?\d{2}/i.test(text)

export const validateCorporateName = (text: string) => /^[\w\s]*$/.test(text)

/** Refuses accents, because the store's services don't accept them. */
export const validateNameAndBuyerName = (text: string) => /^[a-z\s]+$/i.test(text)

/** How many digits a state registration ("Inscrição Estadual") has in each state. */
const lengthsOfIE: Record<string, number[]> = {
  ...Object.fromEntries(['RJ', 'BA'].map(state => [state, [8]])),
  ...Object.fromEntries('SE SC RR RO RN PB MS MA GO ES CE AM AL PI'.split(' ').map(state => [state, [9]])),
  ...Object.fromEntries(['RS', 'PR', 'AP'].map(state => [state, [10]])),
  ...Object.fromEntries(['TO', 'PA', 'MT'].map(state => [state, [11]])),
  SP: [12],
  ...Object.fromEntries(['MG', 'DF', 'AC'].map(state => [state, [13]])),
  PE: [9, 14],
}

/** Returns what is wrong with a company's state registration, or undefined. Without a state, only an empty text is wrong. */
export function validateIE(state: string, text: string) {
  const lengths = lengthsOfIE[state]
  if (!lengths) return text ? undefined : 'Preencha esse campo!'
  if (!lengths.includes(text.length)) return `A Inscrição Estadual deve conter ${lengths.join(' ou ')} dígitos.`
}

// These three functions return true if the password must be refused.
const validateIdenticalCharacter = (text: string) => /([a-zA-Z\d])\1{3}/.test(text)
const validateCharacterSequentialNumber = (text: string) => hasSixInSequence('0123456789', text)
const validateSequentialLetterCharacters = (text: string) => hasSixInSequence('abcdefghijklmnopqrstuvwxyz', text)

function hasSixInSequence(sequence: string, text: string) {
  const directions = [sequence, [...sequence].reverse().join('')]
  return [...text].some((_, start) => {
    const characters = text.slice(start, start + 6)
    return characters.length === 6 && directions.some(direction => direction.includes(characters))
  })
}

/** Returns what is wrong with a new password, or undefined. Ignores spaces around it, because they aren't sent. */
export function validatePassword(text: string | null | undefined) {
  const password = text?.trim() ?? ''
  if (!password) return 'Preencha esse campo!'
  if (validateIdenticalCharacter(password)) return 'Caracteres idênticos são inválidos!'
  if (validateCharacterSequentialNumber(password) || validateSequentialLetterCharacters(password)) {
    return 'Caracteres sequenciais são inválidos!'
  }
  if (password.length > 20) return 'Máximo 20 caracteres!'
  if (password.length < 6) return `Restam ${6 - password.length} caracteres`
}

/** "maria.silva@torvale.com" -> "ma*******va@t*********m" */
export function hiddenEmail(email: string | null | undefined) {
  if (!email) return ''
  const [local = '', domain] = email.split('@')
  const hiddenLocal = local.length >= 5 ? hideMiddle(local, 2, 2) : hideMiddle(local, 1, 0)
  return domain === undefined ? hiddenLocal : `${hiddenLocal}@${hideMiddle(domain, 1, 1)}`
}

function hideMiddle(text: string, shownAtStart: number, shownAtEnd: number) {
  const end = Math.max(text.length - shownAtEnd, shownAtStart)
  return text.slice(0, shownAtStart) + '*'.repeat(Math.max(end - shownAtStart, 0)) + text.slice(end)
}
