import { categories } from '../catalogue'
import { environment } from '../environment'
import { normalizeText } from './words'

const site = environment.STORE_WEB_ADDRESS
const garden = categories.find(({ id }) => id === 9)!
const building = categories.find(({ id }) => id === 12)!
const [mixers] = building.subCategories

/** For these texts, the service doesn't return products but the address of a page. */
const redirects: Record<string, string> = {
  'preço exclusivo': `${site}/ppl/TORVALE15/`,
  'super ofertas': `${site}/hotsite/super-ofertas`,
  'jardim e limpeza': `${site}/categorias/${garden.id}/${garden.slug}`,
  'construção civil': `${site}/setor/${building.id}/${mixers!.id}/${building.slug}`,
  furadera: `${site}/busca?q=furadeira%20de%20impacto&origem=correcao`,
  quarvo: `${site}/marca/quarvo`,
  'volta e meia': `${site}/busca?q=volta%20e%20meia`,
}

/** For these texts, the search fails. */
const failures: Record<string, () => Response> = {
  'erro 500': () => new Response('{"message":"Internal error"}', { status: 500 }),
  'resposta quebrada': () => new Response('<html>', { status: 200 }),
  'sem conexão': () => new Response(new ReadableStream({ start: controller => controller.error(new Error('The line is cut')) })),
}

/** Returns a function that finds the entry for a text. Accents and capitals don't matter. */
const createLookup = <T>(table: Record<string, T>) => {
  const entries = new Map(Object.entries(table).map(([words, value]) => [normalizeText(words), value]))
  return (text: string) => entries.get(normalizeText(text.trim()))
}

export const findRedirect = createLookup(redirects)
export const findFailure = createLookup(failures)
