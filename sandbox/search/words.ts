import { type CatalogueProduct, products } from '../catalogue'

const fillers = new Set(['a', 'o', 'e', 'as', 'os', 'de', 'do', 'da', 'dos', 'das', 'com', 'para', 'em', 'no', 'na', 'por'])

/** Without accents and capitals. */
export const normalizeText = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()

/** "Furadeiras 1/2" and "furadeira 1/2" have the same words. */
export const splitWords = (text: string) =>
  normalizeText(text)
    .match(/\d+(?:[./,]\d+)*[a-z]*|[a-z]+/g)
    ?.map(singular) ?? []

const singular = (word: string) =>
  word
    .replace(/oes$/, 'ao')
    .replace(/([aeo])is$/, '$1l')
    .replace(/([rz])es$/, '$1')
    .replace(/([a-z]{2})s$/, '$1')

/** What a word in that place is worth. */
const places: [weight: number, textOf: (product: CatalogueProduct) => string][] = [
  [1, ({ category, subCategory, sector }) => `${category.name} ${subCategory.name} ${sector.name}`],
  [4, ({ name }) => name],
  [8, ({ name }) => name.split(' ')[0]!],
]

/** Each word of the catalogue with the products that have it. */
const index = new Map<string, Map<CatalogueProduct, number>>()
for (const product of products) {
  if (product.availability !== 'sale') continue
  for (const [weight, textOf] of places) {
    for (const word of splitWords(textOf(product))) {
      const owners = index.get(word) ?? new Map()
      index.set(word, owners.set(product, weight))
    }
  }
}

const codes = new Map(
  products.flatMap(product => [product.code, product.sku, product.reference].map(code => [normalizeText(String(code)), product])),
)

/** Whether a word begins like that; "18" begins "18v", but not "180". */
export const wordStartsWith = (word: string, beginning: string) =>
  word.startsWith(beginning) && !(/\d$/.test(beginning) && /^[\d./,]/.test(word.slice(beginning.length)))

/** The products that have every word of the text, the best first. */
export function findByText(text: string): CatalogueProduct[] {
  const coded = codes.get(normalizeText(text.trim()))
  if (coded) return coded.availability === 'sale' ? [coded] : []
  const all = splitWords(text)
  const wanted = all.filter(word => !fillers.has(word))
  const [first, ...others] = (wanted.length ? wanted : all).map(rateProducts)
  if (!first) return []
  const worth = new Map<CatalogueProduct, number>()
  for (const [product, own] of first) {
    const more = others.map(other => other.get(product) ?? Number.NaN)
    const sum = more.reduce((sum, each) => sum + each, own)
    if (sum) worth.set(product, sum)
  }
  return [...worth.keys()].sort(
    (one, other) =>
      Number(other.stock > 0) - Number(one.stock > 0) || worth.get(other)! - worth.get(one)! || other.sold - one.sold,
  )
}

/** What each product that has the word is worth; when there is no such word, those whose words begin like it. */
function rateProducts(wanted: string) {
  const exact = index.get(wanted)
  if (exact) return exact
  const worth = new Map<CatalogueProduct, number>()
  for (const [word, owners] of index) {
    if (!wordStartsWith(word, wanted)) continue
    for (const [product, weight] of owners) worth.set(product, Math.max(worth.get(product) ?? 0, weight))
  }
  return worth
}
