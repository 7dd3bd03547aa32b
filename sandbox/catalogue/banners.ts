import type { DrawingKind } from './drawings'
import { paints, tint } from './drawings/pen'
import { icons } from './icons'
import { textWidth, write } from './letters'
import { categories, findProduct, pictureFacts, products } from './products'
import { categoryPicture, draw, getTextColour, svg } from './scene'
import { showcases } from './showcases'
import type { BannerGroup, CatalogueBanner, CatalogueBrand } from './types'
import { brands, getBrand } from './vendors'

interface Advertisement {
  /** Small line over the headline. */
  kicker: string
  headline: string
  /** Line under it; a price is set large. */
  offer: string
  brand: CatalogueBrand
  kinds: DrawingKind[]
}

const at = (x: number, y: number, scale: number, content: string) =>
  `<g transform="translate(${x} ${y}) scale(${scale})">${content}</g>`

/** The headline in two lines of about the same length, so that it can be large. */
function inTwoLines(headline: string): string[] {
  const words = headline.split(' ')
  const cuts = words.slice(1).map((_, i) => [words.slice(0, i + 1).join(' '), words.slice(i + 1).join(' ')])
  const longest = (lines: string[]) => Math.max(...lines.map(textWidth))
  return cuts.sort((one, other) => longest(one) - longest(other))[0] ?? [headline]
}

/** A headline on the left, one or two things on white on the right. */
function advertisement(width: number, height: number, { kicker, headline, offer, brand, kinds }: Advertisement): string {
  const ground = brand.colour
  const text = getTextColour(ground)
  const accent = text === '#ffffff' ? '#ffd43b' : '#23272e'
  const left = width * 0.055
  const column = width * 0.46
  const unit = height / 100
  const lines = inTwoLines(headline)
  const size = Math.min((lines.length > 1 ? 17 : 26) * unit, column / Math.max(...lines.map(textWidth)))
  const pair = kinds.length > 1
  const goodsSize = pair ? Math.min(height * 0.7, width * 0.27) : Math.min(height * 0.94, width * 0.38)
  const goods = kinds.map((kind, i) => {
    const middle = width * (pair ? [0.69, 0.865][i]! : 0.79)
    const top = (height - goodsSize) / 2 + (pair ? [-6, 8][i]! * unit : 0)
    return at(middle - goodsSize / 2, top, goodsSize / 400, draw(kind, { brand }))
  })
  return svg(
    width,
    height,
    `${paints(brand.colour, brand.accent)}<defs><linearGradient id="ground" x2="1" y2="1"><stop stop-color="${tint(ground, -0.12)}"/><stop offset="1" stop-color="${tint(ground, 0.12)}"/></linearGradient></defs>` +
      `<rect width="${width}" height="${height}" fill="url(#ground)"/>` +
      `<path d="M${width * 0.5} ${height}L${width * 0.61} 0H${width * 0.64}L${width * 0.53} ${height}Z" fill="${tint(ground, 0.25)}"/>` +
      `<path d="M${width * 0.54} ${height}L${width * 0.65} 0H${width}V${height}Z" fill="#fff"/>` +
      goods.join('') +
      write(kicker.toUpperCase(), left, 21 * unit, { size: 7.5 * unit, width: column, colour: accent }) +
      lines
        .map((line, i) =>
          write(line, left, (lines.length > 1 ? 40 : 50) * unit + i * size * 1.08, {
            size,
            width: column,
            colour: text,
          }),
        )
        .join('') +
      (offer.startsWith('R$')
        ? price(offer, left, 86 * unit, 22 * unit, accent, text)
        : badge(offer, left, 69 * unit, 17 * unit, column * 0.94, accent)),
  )
}

function badge(text: string, x: number, y: number, height: number, width: number, colour: string): string {
  const size = Math.min(height * 0.52, (width - height) / textWidth(text))
  const long = textWidth(text) * size + height
  return (
    `<rect x="${x}" y="${y}" width="${long.toFixed(1)}" height="${height}" rx="${height / 2}" fill="${colour}"/>` +
    write(text, x + long / 2, y + height / 2 + size * 0.36, {
      size,
      width: long - height * 0.8,
      anchor: 'middle',
      colour: getTextColour(colour),
    })
  )
}

/** "R$ 1.299,90": the whole reais large, the rest small beside them. */
function price(text: string, x: number, y: number, size: number, colour: string, small: string): string {
  const [whole = '', cents] = text.replace('R$ ', '').split(',')
  const sign = x + textWidth('R$ ') * size * 0.5
  const end = sign + textWidth(whole) * size
  return (
    write('R$', x, y, { size: size * 0.5, colour }) +
    write(whole, sign, y, { size, colour }) +
    write(`,${cents}`, end, y - size * 0.35, { size: size * 0.5, colour }) +
    write('à vista', end + size * 0.06, y, { size: size * 0.3, colour: small })
  )
}

/** A thin strip: mark, slogan, and a word to tap on. */
function strip(headline: string, call: string, ground: string, kind: DrawingKind, brand: CatalogueBrand): string {
  const text = getTextColour(ground)
  const accent = text === '#ffffff' ? '#ffd43b' : '#23272e'
  return svg(
    696,
    90,
    `${paints(brand.colour, brand.accent)}<rect width="696" height="90" fill="${ground}"/><path d="M0 0H104L80 90H0Z" fill="#fff"/>${at(8, 4, 0.205, draw(kind, { brand }))}` +
      write(headline, 122, 55, { size: 28, width: 380, colour: text }) +
      badge(call, 532, 23, 44, 148, accent),
  )
}

const brl = (amount: number) => `R$ ${amount.toLocaleString('pt-BR', { minimumFractionDigits: 2 })}`

interface Campaign extends CatalogueBanner {
  draw: () => string
}

const strips: Campaign[] = [
  ['frete-gratis', 'Frete grátis para Sul e Sudeste', 'Aproveite', '/hotsite/frete-gratis', '#1d992e', 'wheelbarrow', 'Vexi'],
  ['outlet', 'Outlet: até 30% a menos no PIX', 'Ver ofertas', '/outlet', '#d8222a', 'grinder', 'KVO'],
  ['bateria', 'Troque o fio pela bateria', 'Conheça', '/hotsite/ferramentas-a-bateria', '#12243a', 'cordlessDrill', 'Drovak'],
].map(([name, headline, call, link, ground, kind, brand]) => ({
  title: headline!,
  image: `/banners/faixa-${name}.svg`,
  link: link!,
  draw: () => strip(headline!, call!, ground!, kind as DrawingKind, getBrand(brand!)),
}))

/** A large banner for one product, at its real price. */
function productBanner(code: number, kicker: string, headline: string): Campaign {
  const product = findProduct(code)!
  return {
    title: headline,
    image: `/banners/tematica-${code}.svg`,
    link: `/produto/${code}/${product.slug}`,
    draw: () =>
      advertisement(720, 340, {
        kicker,
        headline,
        offer: brl(product.cashPrice),
        brand: product.brand,
        kinds: [pictureFacts.get(code)!.kind],
      }),
  }
}

function themeBanner(name: string, link: string, advert: Advertisement): Campaign {
  return { title: advert.headline, image: `/banners/tematica-${name}.svg`, link, draw: () => advertisement(720, 340, advert) }
}

const thematic: Campaign[] = [
  productBanner(showcases['in stock']!.code, 'Oferta da semana', 'Furadeira com maleta'),
  themeBanner('solda', '/categorias/5/solda', {
    kicker: 'Semana da solda',
    headline: 'Tudo para soldar',
    offer: 'Até 12x sem juros',
    brand: getBrand('Soldanor'),
    kinds: ['welder', 'weldingMask'],
  }),
  productBanner(showcases['extended warranty']!.code, 'Casa limpa sem esforço', 'Lavadora de pressão'),
  themeBanner('oficina', '/hotsite/monte-sua-oficina', {
    kicker: 'Mecânica',
    headline: 'Monte sua oficina',
    offer: 'Até 25% OFF',
    brand: getBrand('Tolma'),
    kinds: ['toolCart', 'floorJack'],
  }),
  themeBanner('jardim', '/categorias/9/jardim-e-limpeza', {
    kicker: 'Festival do jardim',
    headline: 'Grama em dia',
    offer: 'Frete grátis Sul e Sudeste',
    brand: getBrand('Gramavel'),
    kinds: ['lawnMower', 'brushCutter'],
  }),
]

/** House-brand campaigns, shown whole at the full width of the screen. */
const houseCampaigns: Campaign[] = (
  [
    ['Tolma', 'Força que dura', ['socketSet', 'hammer']],
    ['Vexi', 'Energia para criar', ['cordlessDrill', 'jigsaw']],
    ['KVO', 'A marca da sua oficina', ['compressor', 'drill']],
  ] as [string, string, DrawingKind[]][]
).map(([name, offer, kinds]) => {
  const brand = getBrand(name)
  return {
    title: name,
    image: `/banners/campanha-${brand.slug}.svg`,
    link: `/busca?q=${brand.slug}`,
    draw: () => advertisement(780, 490, { kicker: 'Marca exclusiva Torvale', headline: name, offer, brand, kinds }),
  }
})

const segments: Campaign[] = (
  [
    ['Marcenaria', 'circularSaw', 'marcenaria'],
    ['Mecânica', 'floorJack', 'mecanica'],
    ['Construção', 'concreteMixer', 'construcao'],
    ['Jardinagem', 'lawnMower', 'jardinagem'],
    ['Serralheria', 'welder', 'serralheria'],
    ['Elétrica', 'multimeter', 'eletrica'],
    ['Pintura', 'paintSprayer', 'pintura'],
    ['Segurança do Trabalho', 'helmet', 'seguranca'],
  ] as [string, DrawingKind, string][]
).map(([title, kind, name], i) => ({
  title,
  image: `/banners/segmento-${name}.svg`,
  link: `/hotsite/${name}`,
  draw: () => categoryPicture(kind, brands[i % 3]!),
}))

/** Round buttons; their drawings have one colour, which the app replaces. */
const findInStore: Campaign[] = (
  [
    ['KVO TOLMA VEXI', 'marcas', '/hotsite/marcas-proprias'],
    ['NOSSAS LOJAS', 'lojas', '/nossas-lojas'],
    ['MONTE SEU NEGÓCIO', 'negocio', '/monte-seu-negocio'],
    ['SEJA AFILIADO', 'afiliado', '/seja-afiliado'],
    ['CARNÊ E FINANCIAMENTO', 'carne', '/carne-e-financiamento'],
    ['FERRAMENTAS ELÉTRICAS', 'furadeira', '/categorias/1/ferramentas-eletricas'],
  ] as [string, keyof typeof icons, string][]
).map(([title, name, link]) => ({ title, image: `/banners/icone-${name}.svg`, link, draw: () => icons[name] }))

const categoryCards: CatalogueBanner[] = categories.map(({ id, name, slug, picture }) => ({
  title: name,
  image: `/256/${picture}`,
  link: `/categorias/${id}/${slug}`,
}))

const plain = (list: Campaign[]): CatalogueBanner[] => list.map(({ title, image, link }) => ({ title, image, link }))

/** What the home shows, in the banner service's groups. */
export const homeBanners: Record<BannerGroup, CatalogueBanner[]> = {
  'side-banner': plain(strips),
  thematic: plain(thematic),
  categories: categoryCards,
  segments: plain(segments),
  'find-in-store': plain(findInStore),
  'brand-banners': plain(houseCampaigns),
}

/** A customer in a helmet who tells others: the face of the affiliate programme. */
function affiliate(width: number, height: number, { middle = width / 2, size = height, ground = '#ffc400' } = {}): string {
  const { colour, accent } = getBrand('KVO')
  return svg(
    width,
    height,
    `${paints(colour, accent)}<rect width="${width}" height="${height}" fill="${ground}"/><circle cx="${middle}" cy="${height - size * 0.38}" r="${size * 0.56}" fill="#fff" opacity=".45"/>` +
      at(
        middle - size / 2,
        height - size,
        size / 400,
        '<path d="M70 400C70 300 130 276 200 276S330 300 330 400Z" fill="url(#body)"/><path d="M168 236H232V290C220 312 180 312 168 290Z" fill="#b97a50"/><path d="M132 150C132 230 166 262 200 262S268 230 268 150Z" fill="#cf9064"/>' +
          '<circle cx="174" cy="182" r="7" fill="#23272e"/><circle cx="226" cy="182" r="7" fill="#23272e"/><path d="M170 216C184 238 216 238 230 216Z" fill="#fff"/><path d="M120 152C120 90 156 62 200 62S280 90 280 152Z" fill="url(#shade)"/><path d="M104 146H296C304 146 304 164 296 164H104C96 164 96 146 104 146Z" fill="url(#body)"/>' +
          '<path d="M318 258L386 214V326L318 290Z" fill="#d8222a"/><path d="M286 256H320V292H286Z" fill="#fff"/><path d="M250 330C276 330 290 316 296 288" fill="none" stroke="#cf9064" stroke-width="26" stroke-linecap="round"/>',
      ),
  )
}

/** The wall of a workshop, behind the logo of the business kits. */
function workshopWall(): string {
  const brand = getBrand('KVO')
  const hung: DrawingKind[] = ['hammer', 'pliers', 'drill', 'spanner', 'handSaw', 'grinder']
  return svg(
    780,
    440,
    `${paints(brand.colour, brand.accent)}<rect width="780" height="440" fill="#12243a"/><g opacity=".3">${hung.map((kind, i) => at(20 + (i % 3) * 255, 10 + Math.floor(i / 3) * 215, 0.5, draw(kind, { brand }))).join('')}</g>`,
  )
}

/** Banners that stand on pages of their own rather than on the home. */
const elsewhere: Record<string, () => string> = {
  // Names that the app itself asks for.
  'BG_FUNDO.jpg': workshopWall,
  'carinha-afiliados-mobile.png': () => affiliate(780, 400),
  // words stand on its upper half
  'topo_afiliados.jpg': () => affiliate(780, 360, { middle: 650, size: 200, ground: '#12243a' }),
  'afiliados-jpeg.jpg': () => affiliate(780, 440),
  'ao-vivo.svg': () => strip('Torvale ao vivo, hoje', 'Assista', '#d8222a', 'cordlessDrill', getBrand('Marteluz')),
  'outlet.svg': () =>
    advertisement(720, 340, {
      kicker: 'Últimas peças',
      headline: 'Outlet Torvale',
      offer: 'Até 30% OFF',
      brand: getBrand('Tolma'),
      kinds: ['toolbox', 'drill'],
    }),
  'preco-exclusivo.svg': () => strip('Preço exclusivo para você', 'Aproveite', '#12243a', 'socketSet', getBrand('KVO')),
  'monte-seu-negocio.svg': () =>
    advertisement(780, 440, {
      kicker: 'Kits completos',
      headline: 'Monte seu negócio',
      offer: 'Escolha o seu',
      brand: getBrand('KVO'),
      kinds: ['toolCart', 'compressor'],
    }),
  'afiliados.svg': () =>
    advertisement(780, 440, {
      kicker: 'Programa de afiliados',
      headline: 'Indique e ganhe',
      offer: 'Comissão em cada venda',
      brand: getBrand('Vexi'),
      kinds: ['toolbox', 'cordlessDrill'],
    }),
}

/** The brand's banner shows something that it makes. */
const brandPicture = (brand: CatalogueBrand) => () => {
  const article = products.find(product => product.brand === brand)!
  const kinds = [pictureFacts.get(article.code)!.kind]
  return advertisement(780, 240, { kicker: 'Linha completa', headline: brand.name, offer: 'Até 10x sem juros', brand, kinds })
}

/** Every banner's drawing, under its file name. */
export const bannerPictures: Record<string, () => string> = {
  ...elsewhere,
  ...Object.fromEntries(brands.map(brand => [`marca-${brand.slug}.svg`, brandPicture(brand)])),
  ...Object.fromEntries(
    [strips, thematic, houseCampaigns, segments, findInStore].flat().map(each => [each.image.split('/').at(-1)!, each.draw]),
  ),
}
