import { pages } from '../src/routes/pages'

// Pages that the table names and nobody has built yet: the app says "Em construção" there.
const missing = Object.entries(pages).filter(([, page]) => !page.load)

for (const [name, { title }] of missing) console.log(`${name.padEnd(32)} ${title}`)
console.log(`${missing.length} of ${Object.keys(pages).length} pages are missing`)
