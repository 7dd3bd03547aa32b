import { Hono } from 'hono'
import { type CatalogueBanner, categories, homeBanners } from '../catalogue'
import { environment } from '../environment'
import { switches } from '../generic/switches'

const { STORE_WEB_ADDRESS: site, SEARCH_SITE_ADDRESS: searchSite } = environment

const category = (id: number) => categories.find(each => each.id === id)!
const [garden] = category(9).subCategories
const [building] = category(12).subCategories
const [buildingSector] = building!.sectors

/** Kinds of links that the catalogue's own banners lack, by the banner's title. */
const links: Record<string, string> = {
  'Frete grátis para Sul e Sudeste': `${site}/especial/dia-dos-pais`,
  Marcenaria: `${searchSite}/hotsite/marcenaria`,
  Serralheria: `${searchSite}/busca?q=m%C3%A1quina%20de%20solda`,
  Jardinagem: `${site}/subcategorias/9/${garden!.id}/${garden!.slug}`,
  Construção: `${site}/setor/12/${building!.id}/${buildingSector!.id}/${buildingSector!.slug}`,
}

const item = ({ title, image, link }: CatalogueBanner) => ({ textAlt: title, image, link: links[title] ?? site + link })

export const banners = new Hono().get('/banners/home', async c => {
  const { results: switchedOn } = await (await switches.request('/config')).json()
  // nobody advertises what is closed
  const isOpen = ({ link }: CatalogueBanner) => switchedOn.habilitaOutlet || link !== '/outlet'
  const groups = Object.entries(homeBanners).map(([typeBanner, items]) => ({ typeBanner, itens: items.filter(isOpen).map(item) }))
  return c.json({ results: groups })
})
