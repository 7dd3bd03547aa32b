/**
 * Keeps one table of card brands and searches it by either of two keys: the code in capitals or
 * the class name of a saved card. Both searches compare exactly and fall back to the same
 * `unknownBrand`, so callers get an icon name without having to check for undefined.
 */
export type CardBrandIcon = 'hiper' | 'amex' | 'elo' | 'visa' | 'diners' | 'master' | 'aura' | 'jcb' | 'discover' | 'default'

interface CardBrand {
  flagCard: string
  flagClass: string
  slugCard: string
  imageCard: CardBrandIcon
}

/**
 * The keys aren't interchangeable: "AMEX" has the class "american" but the icon 'amex'.
 */
const brands: CardBrand[] = [
  { flagCard: 'HIPERCARD', flagClass: 'hiper', slugCard: 'Hipercard', imageCard: 'hiper' },
  { flagCard: 'AMEX', flagClass: 'american', slugCard: 'American Express', imageCard: 'amex' },
  { flagCard: 'ELO', flagClass: 'elo', slugCard: 'Elo', imageCard: 'elo' },
  { flagCard: 'VISA', flagClass: 'visa', slugCard: 'Visa', imageCard: 'visa' },
  { flagCard: 'DINERS', flagClass: 'diners', slugCard: 'Diners Club', imageCard: 'diners' },
  { flagCard: 'MASTERCARD', flagClass: 'masterC', slugCard: 'Master Card', imageCard: 'master' },
  { flagCard: 'AURA', flagClass: 'aura', slugCard: 'Aura', imageCard: 'aura' },
  { flagCard: 'JCB', flagClass: 'jcb', slugCard: 'JCB', imageCard: 'jcb' },
  { flagCard: 'DISCOVER', flagClass: 'discover', slugCard: 'Discover', imageCard: 'discover' },
]

/**
 * Failed searches all return this same object, so a caller that changed it would change it for the
 * others too.
 */
const unknownBrand: CardBrand = { flagCard: '', flagClass: '', slugCard: '', imageCard: 'default' }

/** The code must be in capitals, such as "MASTERCARD". */
export const findBrandByCode = (code: string) => brands.find(brand => brand.flagCard === code) ?? unknownBrand

/** Saved cards have a `flagClass` such as "masterC". */
export const findBrandByClass = (flagClass: string) => brands.find(brand => brand.flagClass === flagClass) ?? unknownBrand
