import { Hono } from 'hono'
import { brands, sellers } from '../catalogue'
import { refused } from '../client/outcomes'
import { environment } from '../environment'

/** Returns a seller of the marketplace by their id or their `slug`. The last seller has no description and no policies. */
export const sellerPages = new Hono().get('/mktplace/seller/:key', c => {
  const key = c.req.param('key')
  const seller = sellers.find(({ id, slug }) => slug === key || String(id) === key)
  if (!seller) return c.json(refused('Vendedor não encontrado'), 404)
  const { id, name, slug, companyName, city, state } = seller
  const isWithoutTexts = seller === sellers.at(-1)
  const banner = `${environment.IMAGE_HOST}/banners/marca-${brands[sellers.indexOf(seller) + 3]!.slug}.svg`
  return c.json({
    results: {
      id,
      idSeller: String(id),
      urlSeller: slug,
      companyName,
      fantasyName: name,
      city,
      stateAcronym: state,
      country: 'Brasil',
      active: true,
      status: 'ATIVO',
      companyLogo: '',
      banner,
      bannerMobile: isWithoutTexts ? '' : banner,
      description: isWithoutTexts ? null : `A ${name} atende oficinas de ${city} e de todo o Brasil há mais de dez anos.`,
      shippingPolicy: isWithoutTexts ? null : 'Enviamos em até dois dias úteis depois do pagamento.',
      returnPolicy: isWithoutTexts ? null : 'Troca ou devolução em até sete dias depois da entrega.',
      // only meant for other services: the app must ignore it
      tokenKVO: 'sandbox-seller-token',
    },
  })
})
