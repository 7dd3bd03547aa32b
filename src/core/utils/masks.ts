import type { MaskitoOptions, MaskitoPreprocessor } from '@maskito/core'

/** "0" is a place for a digit, "A" for a letter, "X" for either; all else is inserted as it stands. */
export const masks = {
  zipCode: '00000-000',
  cpf: '000.000.000-00',
  cnpj: 'XX.XXX.XXX/XXXX-00',
  mobile: '(00) 00000-0000',
  landline: '(00) 0000-0000',
  /** For fields, which take mobile and landline numbers alike. */
  phone: '(00) 000000000',
  cardNumber: '0000 0000 0000 0000',
  validity: '00/00',
}

const symbols: Record<string, RegExp> = { '0': /\d/, A: /[a-z]/i, X: /[a-z\d]/i }

/** The text laid over the mask, as far as it reaches; characters that fit no place are dropped. */
export function applyMask(text: string, mask: string) {
  const characters = [...text]
  let result = ''
  let inserted = ''
  for (const symbol of mask) {
    const place = symbols[symbol]
    if (!place) {
      inserted += symbol
      continue
    }
    while (characters.length && !place.test(characters[0]!)) characters.shift()
    if (!characters.length) break
    result += inserted + characters.shift()!.toUpperCase()
    inserted = ''
  }
  return result
}

/** Area code and number together, masked by their length. */
export const formatPhone = (phone: string) => applyMask(phone, phone.length > 10 ? masks.mobile : masks.landline)

/**
 * A number as contacts and other apps write it, "+55 92 98877-6655", "0 11 3333-4444" or "0 15 11 3333-4444", from its area code
 * on: over the mask it would lose its end. 55 is an area code too.
 */
function removePhonePrefix(text: string) {
  const digits = text.replace(/\D/g, '')
  const number = digits.replace(/^0+/, '')
  const isLong = number.length > 11
  // the country, or after a zero the company that puts the call through
  const hasPrefix = number.startsWith('55') ? isLong || text.includes('+') : isLong && number !== digits
  if (hasPrefix) return number.slice(2).replace(/^0+/, '')
  return number === digits ? text : number
}

/** Looks at all that stands before the caret: pasted, filled in by the browser, or typed digit by digit. */
const phonePreprocessor: MaskitoPreprocessor = ({ elementState, data }, action) => {
  const { value, selection } = elementState
  if (action === 'insert') {
    const text = value.slice(0, selection[0]) + data
    const number = removePhonePrefix(text)
    return number === text
      ? { elementState, data }
      : { elementState: { value: value.slice(selection[1]), selection: [0, 0] }, data: number }
  }
  const isMasked = /^\(\d\d\)/.test(value)
  return { elementState: { value: isMasked ? value : removePhonePrefix(value), selection }, data }
}

/** Reads what is pasted or filled in before it is laid over the mask. */
const createPreprocessor =
  (read: (text: string) => string): MaskitoPreprocessor =>
  ({ elementState, data }) => ({ elementState: { ...elementState, value: read(elementState.value) }, data: read(data) })

/** "CNPJ: 11.222.333/0001-81" from its number on: the letters before it fit the mask too. */
const removeCnpjPrefix = (text: string) =>
  text.replace(/^.*?\b(?:cnpj)?(?=[a-z\d]{2}\.?[a-z\d]{3}\.?[a-z\d]{3}\/?[a-z\d]{4}-?\d{2}\b)/is, '')

/** Phones also fill in "05/2031", "05-2031" and "2031-05". */
const shortenYear = (text: string) =>
  text
    .trim()
    .replace(/^(\d\d)\s*[/-]\s*\d\d(\d\d)$/, '$1/$2')
    .replace(/^\d\d(\d\d)\s*[/-]\s*(\d\d)$/, '$2/$1')

const preprocessors: Record<string, MaskitoPreprocessor> = {
  [masks.phone]: phonePreprocessor,
  [masks.cnpj]: createPreprocessor(removeCnpjPrefix),
  [masks.validity]: createPreprocessor(shortenYear),
}

/** A digit too many, typed inside a full text, would push out its end and leave another number that looks right. */
const ignoreExtraCharacter =
  (length: number): MaskitoPreprocessor =>
  ({ elementState, data }, action) => {
    const { value, selection } = elementState
    const isInside = selection[0] === selection[1] && selection[0] < length
    return { elementState, data: action === 'insert' && value.length === length && isInside && data.length === 1 ? '' : data }
  }

const fieldMasks = new Map<string, MaskitoOptions>()

/** The mask for an input field; the same object each time, as the field's hook wants it. */
export function fieldMask(mask: string) {
  const known = fieldMasks.get(mask)
  if (known) return known
  const options: MaskitoOptions = {
    mask: [...mask].map(symbol => symbols[symbol] ?? symbol),
    preprocessors: [ignoreExtraCharacter(mask.length), preprocessors[mask]].filter(reader => !!reader),
    postprocessors: [({ value, selection }) => ({ value: value.toUpperCase(), selection })],
  }
  fieldMasks.set(mask, options)
  return options
}
