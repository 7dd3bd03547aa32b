import type { MaskitoOptions, MaskitoPreprocessor } from '@maskito/core'

/** In a mask, "0" stands for a digit, "A" for a letter and "X" for either. All other characters are inserted between them. */
export const masks = {
  zipCode: '00000-000',
  cpf: '000.000.000-00',
  cnpj: 'XX.XXX.XXX/XXXX-00',
  mobile: '(00) 00000-0000',
  landline: '(00) 0000-0000',
  /** For input fields, which accept both mobile and landline numbers. */
  phone: '(00) 000000000',
  cardNumber: '0000 0000 0000 0000',
  validity: '00/00',
  securityCode: '0000',
  /** One digit more than any state uses, so that a number that is too long is refused and not cut off. */
  stateRegistration: '0'.repeat(15),
}

/** How many characters a complete text has at least, without separators. With other masks, a complete text fills the mask. */
const shortestLengths: Record<string, number> = {
  [masks.phone]: 10, // a landline number
  [masks.cardNumber]: 14,
  [masks.securityCode]: 3,
  [masks.stateRegistration]: 8,
}

const symbolPatterns: Record<string, RegExp> = { '0': /\d/, A: /[a-z]/i, X: /[a-z\d]/i }

/** Formats a text with a mask: "01310100" becomes "01310-100". A short text gets only the start of the mask: "01310". */
export function applyMask(text: string, mask: string) {
  let remainingText = text
  let result = ''
  for (const symbol of mask) {
    const pattern = symbolPatterns[symbol]
    if (pattern) {
      const position = remainingText.search(pattern) // skips characters that don't fit
      if (position < 0) break
      result += remainingText[position]
      remainingText = remainingText.slice(position + 1)
    } else {
      result += symbol // a separator, such as "-"
    }
  }
  const withoutSeparatorAtEnd = result.replace(/[^a-z\d]+$/i, '') // "01310-" becomes "01310"
  return withoutSeparatorAtEnd.toUpperCase() // a company's tax id may contain letters, always in capitals
}

/** Removes the separators that a mask inserts: "01310-100" becomes "01310100". Keeps the letters of a company's tax id. */
export const removeMask = (text: string) => text.replace(/[^a-z\d]/gi, '')

/** Formats a phone number that begins with its area code. Its length tells whether it is a mobile number. */
export const formatPhone = (phone: string) => applyMask(phone, phone.length > 10 ? masks.mobile : masks.landline)

/**
 * Removes the digits before the area code: "+55 92 98877-6655" becomes "92988776655". Contacts and other apps write numbers in
 * this way, and the mask would cut off their last digits.
 */
function removePhonePrefix(text: string) {
  const digits = text.replace(/\D/g, '')
  const number = removeZerosAtStart(digits)
  const hasZeroAtStart = number !== digits
  const isTooLong = number.length > 11 // a mobile number has 11 digits with its area code
  // "+55 92 98877-6655": 55 is the code of Brazil. It is also an area code, but not after a "+" or in front of too many digits.
  const hasCountryCode = number.startsWith('55') && (isTooLong || text.includes('+'))
  // "0 15 11 98765-4321": the 15 selects the phone company that connects the call
  const hasCompanyCode = hasZeroAtStart && isTooLong
  if (hasCountryCode || hasCompanyCode) return removeZerosAtStart(number.slice(2)) // both codes have two digits
  if (hasZeroAtStart) return number // "011 98765-4321" becomes "11987654321"
  return text // a number without a prefix keeps its spaces and brackets
}

const removeZerosAtStart = (digits: string) => digits.replace(/^0+/, '')

/** Removes a prefix such as "+55" or "0" before the area code, also from a number that is pasted or filled in by the browser. */
const preprocessPhone: MaskitoPreprocessor = ({ elementState, data: insertedText }, action) => {
  const { value, selection } = elementState
  // Remove what follows the number, such as an extension or a second number: "98765-4321 ramal 22" becomes "98765-4321". An area
  // code before a "/" stays, because it has fewer than four digits.
  const data = insertedText.replace(/(?<=\d{4})\D*[a-z,;/].*/is, '')
  if (action === 'insert') {
    const [selectionStart, selectionEnd] = selection
    // While the customer types, `data` is a single digit. So look for a prefix such as "+55" in the whole text up to the caret.
    const textUpToCaret = value.slice(0, selectionStart) + data
    const number = removePhonePrefix(textUpToCaret)
    const hasPrefix = number !== textUpToCaret
    if (!hasPrefix) return { elementState, data }
    return { elementState: { value: value.slice(selectionEnd), selection: [0, 0] }, data: number }
  }
  const isMasked = /^\(\d\d\)/.test(value)
  return { elementState: { value: isMasked ? value : removePhonePrefix(value), selection }, data }
}

/** Returns a preprocessor that converts a typed, pasted or autofilled text before the mask is applied. */
const createPreprocessor =
  (convert: (text: string) => string): MaskitoPreprocessor =>
  ({ elementState, data }) => ({ elementState: { ...elementState, value: convert(elementState.value) }, data: convert(data) })

/**
 * Removes words before a company's tax id, as in "CNPJ: 11.222.333/0001-81". A tax id may contain letters, so the mask would take
 * "CNPJ" for the first four characters of the id.
 */
const removeCnpjPrefix = (text: string) =>
  text.replace(/^.*?\b(?:cnpj)?(?=[a-z\d]{2}\.?[a-z\d]{3}\.?[a-z\d]{3}\/?[a-z\d]{4}-?\d{2}\b)/is, '')

/** Takes the postal code out of a whole address, where the mask would begin with the digits of the house number. */
const extractZipCode = (text: string) => text.match(/(?<!\d)\d{2}\.?\d{3}\s?\p{Pd}?\s?\d{3}(?!\d)/u)?.[0] ?? text

/** Turns "05/2031" or "2031-05" into "05/31", because phones fill in a card's expiry date in these formats. */
const normalizeCardExpiry = (text: string) =>
  text
    .trim()
    // "05/2031" and "05-2031" become "05/31"
    .replace(/^(\d\d)\s*[/-]\s*\d\d(\d\d)$/, '$1/$2')
    // "2031-05" becomes "05/31"
    .replace(/^\d\d(\d\d)\s*[/-]\s*(\d\d)$/, '$2/$1')

const preprocessorByMask: Record<string, MaskitoPreprocessor> = {
  [masks.phone]: preprocessPhone,
  [masks.zipCode]: createPreprocessor(extractZipCode),
  [masks.cnpj]: createPreprocessor(removeCnpjPrefix),
  [masks.validity]: createPreprocessor(normalizeCardExpiry),
}

/** Ignores a character that is typed into the middle of a full field. Otherwise the mask would silently drop the last digit. */
const createFullFieldFilter =
  (length: number): MaskitoPreprocessor =>
  ({ elementState, data }, action) => {
    const { value, selection } = elementState
    const isTyping = action === 'insert' && data.length === 1
    const isFull = value.length === length
    const isCaretInside = selection[0] === selection[1] && selection[0] < length
    const isExtraCharacter = isTyping && isFull && isCaretInside
    return { elementState, data: isExtraCharacter ? '' : data }
  }

/**
 * Lets a pasted text replace the old one if it is complete, such as another postal code. The mask alone would put it behind the
 * old text and cut it off. An incomplete text is inserted as usual: "98765-4321" stays behind a typed area code.
 */
function createPastePreprocessor(mask: string, normalizeText: MaskitoPreprocessor): MaskitoPreprocessor {
  const completeLength = shortestLengths[mask] ?? removeMask(mask).length
  return (state, action) => {
    const stateWithoutOldText = { elementState: { value: '', selection: [0, 0] as const }, data: state.data }
    // `data` is the inserted text, and empty for all other actions
    const { data = '' } = normalizeText(stateWithoutOldText, action)
    const isComplete = removeMask(applyMask(data, mask)).length >= completeLength
    return isComplete ? stateWithoutOldText : state
  }
}

const fieldMasks = new Map<string, MaskitoOptions>()

/** Turns one of the `masks`, such as "00000-000", into options for the `mask` of a text field. */
export function getFieldMask(mask: string) {
  const options = fieldMasks.get(mask) ?? createFieldMask(mask)
  fieldMasks.set(mask, options) // `useMaskito` would build the mask again if it got a new object each time
  return options
}

function createFieldMask(mask: string): MaskitoOptions {
  const dropExtraCharacter = createFullFieldFilter(mask.length)
  const normalizeText = preprocessorByMask[mask] ?? (state => state) // for example, removes "+55" from a phone number
  const replaceOldText = createPastePreprocessor(mask, normalizeText)
  return {
    mask: [...mask].map(symbol => symbolPatterns[symbol] ?? symbol),
    preprocessors: [dropExtraCharacter, replaceOldText, normalizeText],
    // the only mask with letters is that of a company's tax id, which is written in capitals
    postprocessors: [({ value, selection }) => ({ value: value.toUpperCase(), selection })],
  }
}
