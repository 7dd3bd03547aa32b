import { Hono } from 'hono'
import { type CatalogueBanner, categories, homeBanners } from '../catalogue'
import { environment } from '../environment'
import { switches } from '../generic/switches'

const { STORE_WEB_ADDRESS: site, SEARCH_SITE_ADDRESS: searchSite } = environment

const getCategory = (id: number) => categories.find(category => category.id === id)!
const [garden] = getCategory(9).subCategories
const [building] = getCategory(12).subCategories
const [buildingSector] = building!.sectors

/**
 * Replaces the links of the banners with these titles. Otherwise the home wouldn't have every kind of link that the app
 * must understand.
 */
const links: Record<string, string> = {
  'Frete grátis para Sul e Sudeste': `${site}/especial/dia-dos-pais`,
  Marcenaria: `${searchSite}/hotsite/marcenaria`,
  Serralheria: `${searchSite}/busca?q=m%C3%A1quina%20de%20solda`,
  Jardinagem: `${site}/subcategorias/9/${garden!.id}/${garden!.slug}`,
  Construção: `${site}/setor/12/${building!.id}/${buildingSector!.id}/${buildingSector!.slug}`,
}

const toBannerJson = ({ title, image, link }: CatalogueBanner) => ({ textAlt: title, image, link: links[title] ?? site + link })

export const banners = new Hono().get('/banners/home', async c => {
  const { results: switchValues } = await (await switches.request('/config')).json()
  // the banner for the outlet only appears while the outlet is open
  const isOpen = ({ link }: CatalogueBanner) => switchValues.habilitaOutlet || link !== '/outlet'
  const groups = Object.entries(homeBanners).map(([typeBanner, banners]) => ({
    typeBanner,
    itens: banners.filter(isOpen).map(toBannerJson),
  }))
  return c.json({ results: groups })
})
