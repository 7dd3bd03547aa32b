import { type Context, Hono } from 'hono'
import { brands, products } from '../catalogue'
import { assortment } from '../catalogue/assortment'
import { splitWords, wordStartsWith } from './words'

const lines = assortment.flatMap(({ subCategories }) =>
  subCategories.flatMap(({ sectors }) => sectors.flatMap(each => each.lines)),
)

/** What customers search for: kinds of goods, brands, and both together; the most wanted first. */
const queries = countedQueries()

function countedQueries() {
  const counts = new Map<string, number>()
  const count = (query: string, sold: number) => counts.set(query.toLowerCase(), (counts.get(query.toLowerCase()) ?? 0) + sold)
  for (const { name, brand, sold } of products) {
    const line = lines.find(line => name.startsWith(`${line.name} `))?.name
    if (!line) continue
    count(line, sold)
    count(`${line} ${brand.name}`, sold / 2)
  }
  for (const { name } of brands) count(name, 10_000)
  return [...counts].sort(([, one], [, other]) => other - one).map(([query]) => ({ query, words: splitWords(query) }))
}

const answer = (c: Context, found: typeof queries) =>
  c.json({ queries: found.slice(0, 10).map(({ query }) => ({ query, link: `/busca?q=${encodeURIComponent(query)}` })) })

/** Suggestions while a customer types, and before. */
export const autocompletes = new Hono()
  .get('/engage/search/v3/autocompletes', c => {
    const wanted = splitWords(c.req.query('prefix') ?? '')
    const matches = ({ words }: (typeof queries)[number]) => wanted.every(each => words.some(word => wordStartsWith(word, each)))
    return answer(c, wanted.length ? queries.filter(matches) : [])
  })

  .get('/engage/search/v3/autocompletes/popular', c => answer(c, queries))
