/*
 * Builds one ranked list of suggestions from the catalogue when the module loads, and both routes
 * answer from it. One route filters the list by the typed words, the other sends its beginning,
 * and both go through `sendSuggestions`, which cuts the list to ten. Because filtering keeps the
 * order, the ranking needs no second sort.
 */
import { type Context, Hono } from 'hono'
import { brands, products } from '../catalogue'
import { assortment } from '../catalogue/assortment'
import { splitWords, wordStartsWith } from './words'

const productLines = assortment.flatMap(({ subCategories }) =>
  subCategories.flatMap(({ sectors }) => sectors.flatMap(({ lines }) => lines)),
)

const suggestions = createSuggestions()

/** Suggests each kind of product, each brand, and both together. The most popular suggestions come first. */
function createSuggestions() {
  const popularity = new Map<string, number>()
  const addPopularity = (query: string, sold: number) => {
    const text = query.toLowerCase()
    popularity.set(text, (popularity.get(text) ?? 0) + sold)
  }
  for (const { name, brand, sold } of products) {
    // The space after the line's name makes it match whole words only. Products without a line add
    // nothing.
    const line = productLines.find(line => name.startsWith(`${line.name} `))?.name
    if (!line) continue
    addPopularity(line, sold)
    addPopularity(`${line} ${brand.name}`, sold / 2)
  }
  for (const { name } of brands) addPopularity(name, 10_000)
  return [...popularity].sort(([, one], [, other]) => other - one).map(([query]) => ({ query, words: splitWords(query) }))
}

const sendSuggestions = (c: Context, matches: typeof suggestions) =>
  c.json({ queries: matches.slice(0, 10).map(({ query }) => ({ query, link: `/busca?q=${encodeURIComponent(query)}` })) })

/** Suggests searches while a customer types and, as `popular`, before they type anything. */
export const autocompletes = new Hono()
  .get('/engage/search/v3/autocompletes', c => {
    const typedWords = splitWords(c.req.query('prefix') ?? '')
    // Without this check, `every` would accept all suggestions for an empty prefix.
    if (!typedWords.length) return sendSuggestions(c, [])
    const matches = suggestions.filter(({ words }) => typedWords.every(typed => words.some(word => wordStartsWith(word, typed))))
    return sendSuggestions(c, matches)
  })

  .get('/engage/search/v3/autocompletes/popular', c => sendSuggestions(c, suggestions))
