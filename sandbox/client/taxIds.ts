/** Checks a person's tax id (CPF), such as "529.982.247-25". */
export const isCpf = (text: unknown) => isTaxId(text, /^\d{11}$/, 11)

/** Checks a company's tax id (CNPJ), such as "18.276.450/0001-77". It may contain letters. */
export const isCnpj = (text: unknown) => isTaxId(text, /^[\dA-Z]{12}\d\d$/, 9)

/** The last two characters of a tax id must fit the others. */
function isTaxId(text: unknown, form: RegExp, maxWeight: number) {
  const taxId = String(text).replace(/[\s./-]/g, '')
  const areAllEqual = new Set(taxId).size === 1
  if (!form.test(taxId) || areAllEqual) return false
  return [taxId.slice(0, -1), taxId].every(part => part.at(-1) === getCheckDigit(part.slice(0, -1), maxWeight))
}

/** Multiplies the characters, from the last to the first, by 2, 3, 4 … and, after `maxWeight`, by 2 again. */
function getCheckDigit(text: string, maxWeight: number) {
  const values = [...text].reverse().map(character => character.charCodeAt(0) - 48)
  const sum = values.reduce((total, value, i) => total + value * (2 + (i % (maxWeight - 1))), 0)
  return String(((sum * 10) % 11) % 10)
}
