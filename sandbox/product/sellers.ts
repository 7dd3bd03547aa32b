import { Hono } from 'hono'
import { brands, sellers } from '../catalogue'
import { refused } from '../client/outcomes'
import { environment } from '../environment'

/** Who sells in the marketplace, by the name in the address or by code. The last has nothing to tell. */
export const sellerPages = new Hono().get('/mktplace/seller/:key', c => {
  const key = c.req.param('key')
  const seller = sellers.find(({ id, slug }) => slug === key || String(id) === key)
  if (!seller) return c.json(refused('Vendedor não encontrado'), 404)
  const { id, name, slug, companyName, city, state } = seller
  const isSilent = seller === sellers.at(-1)
  const banner = `${environment.IMAGE_HOST}/banners/marca-${brands[sellers.indexOf(seller) + 3]!.slug}.svg`
  return c.json({
    results: {
      ...{ id, companyName, city, banner, fantasyName: name, stateAcronym: state, country: 'Brasil', active: true },
      ...{ idSeller: String(id), urlSeller: slug, bannerMobile: isSilent ? '' : banner, companyLogo: '', status: 'ATIVO' },
      description: isSilent ? null : `A ${name} atende oficinas de ${city} e de todo o Brasil há mais de dez anos.`,
      shippingPolicy: isSilent ? null : 'Enviamos em até dois dias úteis depois do pagamento.',
      returnPolicy: isSilent ? null : 'Troca ou devolução em até sete dias depois da entrega.',
      // belongs to the services alone
      tokenKVO: 'sandbox-seller-token',
    },
  })
})
