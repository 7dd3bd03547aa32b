import type { MaskitoOptions, MaskitoPreprocessor } from '@maskito/core'

/** "0" stands for a digit, "A" for a letter and "X" for either. Other characters are inserted as they are. */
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
}

const symbolPatterns: Record<string, RegExp> = { '0': /\d/, A: /[a-z]/i, X: /[a-z\d]/i }

/** Formats a text with a mask, or with its beginning if the text is short. Leaves out characters that don't fit the mask. */
export function applyMask(text: string, mask: string) {
  const characters = [...text]
  let result = ''
  let separator = ''
  for (const symbol of mask) {
    const pattern = symbolPatterns[symbol]
    if (!pattern) {
      separator += symbol
      continue
    }
    while (characters.length && !pattern.test(characters[0]!)) characters.shift()
    if (!characters.length) break
    result += separator + characters.shift()!.toUpperCase()
    separator = ''
  }
  return result
}

/** Formats a phone number that begins with its area code. Its length tells whether it is a mobile number. */
export const formatPhone = (phone: string) => applyMask(phone, phone.length > 10 ? masks.mobile : masks.landline)

/**
 * Removes the digits before the area code. Contacts and other apps write numbers such as "+55 92 98877-6655", "0 11 3333-4444"
 * and "0 15 11 3333-4444", and the mask would cut off their last digits.
 */
function removePhonePrefix(text: string) {
  const digits = text.replace(/\D/g, '')
  const number = digits.replace(/^0+/, '')
  const isTooLong = number.length > 11
  // 55 is the code of Brazil, but also an area code
  const hasCountryCode = number.startsWith('55') && (isTooLong || text.includes('+'))
  // after a 0, two more digits may select the phone company that connects the call
  const hasCompanyCode = number !== digits && isTooLong
  if (hasCountryCode || hasCompanyCode) return number.slice(2).replace(/^0+/, '')
  return number === digits ? text : number
}

/** Removes the prefix of a phone number that is pasted, filled in by the browser or typed. */
const preprocessPhone: MaskitoPreprocessor = ({ elementState, data }, action) => {
  const { value, selection } = elementState
  if (action === 'insert') {
    // not only `data`, which is a single digit while the customer types
    const textUpToCaret = value.slice(0, selection[0]) + data
    const number = removePhonePrefix(textUpToCaret)
    if (number === textUpToCaret) return { elementState, data }
    return { elementState: { value: value.slice(selection[1]), selection: [0, 0] }, data: number }
  }
  const isMasked = /^\(\d\d\)/.test(value)
  return { elementState: { value: isMasked ? value : removePhonePrefix(value), selection }, data }
}

/** Converts a text that is pasted or filled in by the browser, before the mask is applied. */
const createPreprocessor =
  (convert: (text: string) => string): MaskitoPreprocessor =>
  ({ elementState, data }) => ({ elementState: { ...elementState, value: convert(elementState.value) }, data: convert(data) })

/** Removes words before a company's tax id, as in "CNPJ: 11.222.333/0001-81", because their letters would fit the mask too. */
const removeCnpjPrefix = (text: string) =>
  text.replace(/^.*?\b(?:cnpj)?(?=[a-z\d]{2}\.?[a-z\d]{3}\.?[a-z\d]{3}\/?[a-z\d]{4}-?\d{2}\b)/is, '')

/** Returns "05/31" for "05/2031", "05-2031" and "2031-05": phones fill in the validity of a card in all these ways. */
const normalizeCardValidity = (text: string) =>
  text
    .trim()
    .replace(/^(\d\d)\s*[/-]\s*\d\d(\d\d)$/, '$1/$2')
    .replace(/^\d\d(\d\d)\s*[/-]\s*(\d\d)$/, '$2/$1')

const preprocessors: Record<string, MaskitoPreprocessor> = {
  [masks.phone]: preprocessPhone,
  [masks.cnpj]: createPreprocessor(removeCnpjPrefix),
  [masks.validity]: createPreprocessor(normalizeCardValidity),
}

/**
 * Ignores a character that is typed into the middle of a full field. Otherwise the mask would drop the last digit, and the
 * customer might not notice the wrong number.
 */
const createExtraCharacterFilter =
  (length: number): MaskitoPreprocessor =>
  ({ elementState, data }, action) => {
    const { value, selection } = elementState
    const isTyping = action === 'insert' && data.length === 1
    const isFull = value.length === length
    const isCaretInside = selection[0] === selection[1] && selection[0] < length
    return { elementState, data: isTyping && isFull && isCaretInside ? '' : data }
  }

const fieldMasks = new Map<string, MaskitoOptions>()

/** Returns the mask for an input field. It is always the same object, because `useMaskito` starts again with each new one. */
export function getFieldMask(mask: string) {
  const existing = fieldMasks.get(mask)
  if (existing) return existing
  const options: MaskitoOptions = {
    mask: [...mask].map(symbol => symbolPatterns[symbol] ?? symbol),
    preprocessors: [createExtraCharacterFilter(mask.length), preprocessors[mask]].filter(preprocessor => !!preprocessor),
    postprocessors: [({ value, selection }) => ({ value: value.toUpperCase(), selection })],
  }
  fieldMasks.set(mask, options)
  return options
}
