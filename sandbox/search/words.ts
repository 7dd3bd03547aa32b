import { type CatalogueProduct, products } from '../catalogue'

const stopWords = new Set(['a', 'o', 'e', 'as', 'os', 'de', 'do', 'da', 'dos', 'das', 'com', 'para', 'em', 'no', 'na', 'por'])

/** Removes accents and capitals. */
export const normalizeText = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()

/** Returns the words of a text in the singular, so that "Furadeiras 1/2" finds the same as "furadeira 1/2". */
export const splitWords = (text: string) =>
  normalizeText(text)
    .match(/\d+(?:[./,]\d+)*[a-z]*|[a-z]+/g)
    ?.map(toSingular) ?? []

const toSingular = (word: string) =>
  word
    .replace(/oes$/, 'ao')
    .replace(/([aeo])is$/, '$1l')
    .replace(/([rz])es$/, '$1')
    .replace(/([a-z]{2})s$/, '$1')

/** The texts by which a product is found. A word counts more if it is in the name, and most if it is the first one there. */
const indexedTexts: [weight: number, getText: (product: CatalogueProduct) => string][] = [
  [1, ({ category, subCategory, sector }) => `${category.name} ${subCategory.name} ${sector.name}`],
  [4, ({ name }) => name],
  [8, ({ name }) => name.split(' ')[0]!],
]

/** For each word of the catalogue: the products that contain it, with the word's weight there. */
const index = new Map<string, Map<CatalogueProduct, number>>()
for (const product of products) {
  if (product.availability !== 'sale') continue
  for (const [weight, getText] of indexedTexts) {
    for (const word of splitWords(getText(product))) {
      const weights = index.get(word) ?? new Map()
      index.set(word, weights.set(product, weight))
    }
  }
}

const productsByCode = new Map(
  products.flatMap(product => [product.code, product.sku, product.reference].map(code => [normalizeText(String(code)), product])),
)

/** Checks the beginning of a word. A number must be complete: "18v" starts with "18", but "180" doesn't. */
export const wordStartsWith = (word: string, beginning: string) =>
  word.startsWith(beginning) && !(/\d$/.test(beginning) && /^[\d./,]/.test(word.slice(beginning.length)))

/** Finds the product with this code, or all products that contain every word of the text, the best match first. */
export function findByText(text: string): CatalogueProduct[] {
  const exactMatch = productsByCode.get(normalizeText(text.trim()))
  if (exactMatch) return exactMatch.availability === 'sale' ? [exactMatch] : []

  const allWords = splitWords(text)
  const words = allWords.filter(word => !stopWords.has(word))
  const wordWeights = (words.length ? words : allWords).map(findProductWeights)
  const candidates = [...(wordWeights[0]?.keys() ?? [])]
  const scores = new Map(candidates.map(product => [product, getScore(product, wordWeights)]))
  return candidates
    .filter(product => scores.get(product))
    .sort(
      (one, other) =>
        Number(other.stock > 0) - Number(one.stock > 0) || scores.get(other)! - scores.get(one)! || other.sold - one.sold,
    )
}

/** Adds up the weights of all searched words in a product. Returns 0 if the product doesn't contain one of them. */
function getScore(product: CatalogueProduct, wordWeights: Map<CatalogueProduct, number>[]) {
  const weights = wordWeights.map(word => word.get(product) ?? 0)
  return weights.includes(0) ? 0 : weights.reduce((sum, weight) => sum + weight)
}

/**
 * Returns the products that contain a word, with the word's weight there.
 * If none does, returns those that contain a longer word with this beginning.
 */
function findProductWeights(searchedWord: string) {
  const exactWeights = index.get(searchedWord)
  if (exactWeights) return exactWeights
  const highestWeights = new Map<CatalogueProduct, number>()
  for (const [word, weights] of index) {
    if (!wordStartsWith(word, searchedWord)) continue
    for (const [product, weight] of weights) highestWeights.set(product, Math.max(highestWeights.get(product) ?? 0, weight))
  }
  return highestWeights
}
