const localPart = /(?:[^<>()[\]\\.,;:@'\s]+(?:\.[^<>()[\]\\.,;:@'\s]+)*|'.+')/
const domain = /(?:\[\d{1,3}(?:\.\d{1,3}){3}\]|(?:[a-z\d-]+\.)+[a-z]{2,})/
const email = new RegExp(`^${localPart.source}@${domain.source}$`, 'i')

export const validateEmail = (text: string) => email.test(text)

/** Accepts an area code with a landline number of 8 digits or a mobile number of 9. */
export const validatePhone = (text: string) => /^(?:1[1-9]|[2-9]\d)(?:[2-5]\d{7}|9\d{8})$/.test(text.replace(/[()\s-]/g, ''))

export function validateCPF(text: string) {
  const digits = text.replace(/[.\s-]/g, '')
  const hasElevenDigits = /^\d{11}$/.test(digits)
  const areAllEqual = /^(\d)\1+$/.test(digits)
  if (!hasElevenDigits || areAllEqual) return false
  // the last two digits are check digits, each for all digits before it
  const firstCheckDigit = calculateCPFCheckDigit(digits.slice(0, 9))
  const secondCheckDigit = calculateCPFCheckDigit(digits.slice(0, 10))
  return digits.endsWith(`${firstCheckDigit}${secondCheckDigit}`)
}

function calculateCPFCheckDigit(digits: string) {
  // the last digit counts twice, the one before it three times, and so on
  const weightedDigits = [...digits].map((digit, index) => Number(digit) * (digits.length + 1 - index))
  const sum = weightedDigits.reduce((total, weighted) => total + weighted, 0)
  const remainder = (sum * 10) % 11
  return remainder === 10 ? 0 : remainder
}

/** Checks the format of a company's tax id, not its check digits. Since July 2026 the first twelve characters may be letters. */
export const validateCNPJ = (text: string) => /[A-Z\d]{2}\.?[A-Z\d]{3}\.?[A-Z\d]{3}\/?[A-Z\d]{4}-?\d{2}/i.test(text)

export const validateCorporateName = (text: string) => /^[\w\s]*$/.test(text)

/** Accepts only spaces and letters without accents, because the store's services refuse accents. */
export const validateNameAndBuyerName = (text: string) => /^[a-z\s]+$/i.test(text)

/** How many digits a state registration ("Inscrição Estadual") has in each state. */
const lengthsOfIE: Record<string, number[]> = {
  RJ: [8],
  BA: [8, 9],
  ...Object.fromEntries('SE SC RR PB MS MA GO ES CE AM AL PI'.split(' ').map(state => [state, [9]])),
  ...Object.fromEntries(['RN', 'AP'].map(state => [state, [9, 10]])),
  ...Object.fromEntries(['RS', 'PR'].map(state => [state, [10]])),
  ...Object.fromEntries(['TO', 'PA', 'MT'].map(state => [state, [9, 11]])),
  SP: [12],
  ...Object.fromEntries(['MG', 'DF', 'AC'].map(state => [state, [13]])),
  ...Object.fromEntries(['PE', 'RO'].map(state => [state, [9, 14]])),
}

/** Returns a message if a company's state registration is wrong, otherwise undefined. */
export function validateIE(state: string, text: string) {
  const validLengths = lengthsOfIE[state]
  const isStateKnown = validLengths !== undefined
  // the length of a registration depends on the Brazilian state, so without a state, accept any text that isn't empty
  if (!isStateKnown) return text ? undefined : 'Preencha esse campo!'
  if (validLengths.includes(text.length)) return undefined
  return `A Inscrição Estadual deve conter ${validLengths.join(' ou ')} dígitos.`
}

const validateIdenticalCharacter = (text: string) => /([a-zA-Z\d])\1{3}/.test(text)
const validateCharacterSequentialNumber = (text: string) => hasSixInSequence(text, '0123456789')
const validateSequentialLetterCharacters = (text: string) => hasSixInSequence(text, 'abcdefghijklmnopqrstuvwxyz')

/** Finds characters that follow one another in the sequence, such as "345678", also backwards: "876543". */
function hasSixInSequence(text: string, sequence: string) {
  const reversedSequence = [...sequence].reverse().join('')
  return [...text].some((_, start) => {
    const characters = text.slice(start, start + 6)
    const areSix = characters.length === 6 // near the end of the text, fewer characters are left
    return areSix && (sequence.includes(characters) || reversedSequence.includes(characters))
  })
}

/** Returns a message if a new password breaks a rule, otherwise undefined. Ignores spaces around it, because they aren't sent. */
export function getPasswordError(text: string | null | undefined) {
  const password = text?.trim() ?? ''
  if (!password) return 'Preencha esse campo!'
  // the three functions `validate…` return true if the password breaks their rule
  const hasIdenticalCharacters = validateIdenticalCharacter(password)
  if (hasIdenticalCharacters) return 'Caracteres idênticos são inválidos!'
  const hasSequence = validateCharacterSequentialNumber(password) || validateSequentialLetterCharacters(password)
  if (hasSequence) return 'Caracteres sequenciais são inválidos!'
  if (password.length > 20) return 'Máximo 20 caracteres!'
  if (password.length < 6) return `Restam ${6 - password.length} caracteres`
  return undefined // the password is valid
}

/** "maria.silva@torvale.com" -> "ma*******va@t*********m" */
export function hiddenEmail(email: string | null | undefined) {
  if (!email) return ''
  const [name = '', domain] = email.split('@')
  const isNameShort = name.length < 5
  const maskedName = isNameShort ? maskText(name, { shownAtStart: 1 }) : maskText(name, { shownAtStart: 2, shownAtEnd: 2 })
  if (domain === undefined) return maskedName // the text contains no "@"
  const maskedDomain = maskText(domain, { shownAtStart: 1, shownAtEnd: 1 })
  return `${maskedName}@${maskedDomain}`
}

/** With two letters shown at each end, "maria.silva" becomes "ma*******va". */
function maskText(text: string, { shownAtStart = 0, shownAtEnd = 0 }) {
  const hiddenLength = text.length - shownAtStart - shownAtEnd
  if (hiddenLength <= 0) return text // too short to hide anything
  return text.slice(0, shownAtStart) + '*'.repeat(hiddenLength) + text.slice(shownAtStart + hiddenLength)
}
