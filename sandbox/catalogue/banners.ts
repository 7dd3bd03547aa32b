/*
 * Composes the shop's banners as SVG texts and lists them for the home. Each banner in the first
 * lists pairs its title, image path and link with a `draw` function. `homeBanners` takes the data
 * without the functions, and `bannerPictures` takes the functions, with the last part of the image
 * path as the key, so the two sides meet by file name. The lists look up some products and brands
 * while the module loads, but a picture is only composed when its function is called. File names
 * must therefore be unique, as a later one replaces an earlier one.
 */
import type { DrawingKind } from './drawings'
import { definePaints, place, tint } from './drawings/pen'
import { icons } from './icons'
import { getTextWidth, write } from './letters'
import { categories, findProduct, pictureFacts, products } from './products'
import { drawArticle, drawCategoryPicture, getTextColour, svg } from './scene'
import { showcases } from './showcases'
import type { BannerGroup, CatalogueBanner, CatalogueBrand } from './types'
import { brands, getBrand } from './vendors'

interface Advertisement {
  /** The small line above the headline. */
  kicker: string
  headline: string
  /** The text below the headline. A price, such as "R$ 99,90", is drawn large, any other text as a badge. */
  offer: string
  brand: CatalogueBrand
  /**
   * One or two kinds. `drawProducts` has positions for two at most, and the type doesn't enforce
   * that.
   */
  kinds: DrawingKind[]
}

/** Draws a banner with its texts on the left, and one or two products on the right. */
function drawAdvertisement(width: number, height: number, { kicker, headline, offer, brand, kinds }: Advertisement): string {
  const textColour = getTextColour(brand.colour)
  const accent = getAccentColour(brand.colour)
  const left = width * 0.055
  const textWidth = width * 0.46
  // One percent of the height, so vertical positions and text sizes read as percentages. In a
  // banner of 720 by 340 it's 3.4: the small line sits at 71.4 with size 25.5, and a badge starts
  // at 234.6. Horizontal measures are shares of the width instead, here 39.6 for the left edge and
  // 331.2 for the texts.
  const unit = height / 100
  return svg(
    width,
    height,
    definePaints(brand.colour, brand.accent) +
      drawBackground(width, height, brand.colour) +
      drawProducts(width, height, kinds, brand) +
      write(kicker.toUpperCase(), left, 21 * unit, { size: 7.5 * unit, width: textWidth, colour: accent }) +
      drawHeadline(headline, left, unit, textWidth, textColour) +
      (offer.startsWith('R$')
        ? drawPrice(offer, left, 86 * unit, 22 * unit, accent, textColour)
        : drawBadge(offer, left, 69 * unit, 17 * unit, textWidth * 0.94, accent)),
  )
}

/**
 * Yellow where the text is white, and nearly black where it's dark, so the accent stands out from
 * the same ground. The comparison is with the exact text "#ffffff": if `getTextColour` wrote white
 * in another way, dark grounds would get the dark accent.
 */
const getAccentColour = (background: string) => (getTextColour(background) === '#ffffff' ? '#ffd43b' : '#23272e')

/** Draws a coloured area for the texts and a white one for the products, with a slanted border. */
const drawBackground = (width: number, height: number, colour: string) =>
  `<defs><linearGradient id="ground" x2="1" y2="1"><stop stop-color="${tint(colour, -0.12)}"/><stop offset="1" stop-color="${tint(colour, 0.12)}"/></linearGradient></defs>` +
  `<rect width="${width}" height="${height}" fill="url(#ground)"/>` +
  `<path d="M${width * 0.5} ${height}L${width * 0.61} 0H${width * 0.64}L${width * 0.53} ${height}Z" fill="${tint(colour, 0.25)}"/>` +
  `<path d="M${width * 0.54} ${height}L${width * 0.65} 0H${width}V${height}Z" fill="#fff"/>`

function drawProducts(width: number, height: number, kinds: DrawingKind[], brand: CatalogueBrand): string {
  const isPair = kinds.length > 1
  // The smaller limit wins, so the drawing fits both low and narrow banners. At 720 by 340 the
  // width decides: 273.6 for one product, and 194.4 each for two. At 780 by 240 the height decides
  // for a single one, with 225.6.
  const size = isPair ? Math.min(height * 0.7, width * 0.27) : Math.min(height * 0.94, width * 0.38)
  const centres = isPair ? [0.69, 0.865] : [0.79]
  // the first of two stands a little higher
  const shifts = isPair ? [-6, 8] : [0]
  return kinds
    .map((kind, i) => {
      const left = width * centres[i]! - size / 2
      const top = (height - size) / 2 + shifts[i]! * (height / 100)
      // Drawings are made on a square of 400 units, so this factor brings them to `size`: 194.4
      // gives 0.486.
      return place(left, top, size / 400, drawArticle(kind, { brand }))
    })
    .join('')
}

function drawHeadline(headline: string, left: number, unit: number, width: number, colour: string): string {
  const lines = splitIntoTwoLines(headline)
  const hasTwoLines = lines.length > 1
  // `getTextWidth` measures at size 1, so the division gives the size at which the longest line
  // just fills the width. The other limit keeps short headlines from growing too tall: at a height
  // of 340 that's 57.8 for two lines and 88.4 for one. Both lines share the size, or they'd look
  // unrelated.
  const size = Math.min((hasTwoLines ? 17 : 26) * unit, width / Math.max(...lines.map(getTextWidth)))
  const top = (hasTwoLines ? 40 : 50) * unit
  return lines.map((line, i) => write(line, left, top + i * size * 1.08, { size, width, colour })).join('')
}

/** Splits a headline where both lines get about the same length, so that it can be large. A single word stays one line. */
function splitIntoTwoLines(headline: string): string[] {
  const words = headline.split(' ')
  // Every place where the headline can break: "Furadeira com maleta" gives "Furadeira" with "com
  // maleta", and "Furadeira com" with "maleta". A single word gives no split at all.
  const splits = words.slice(1).map((_, i) => [words.slice(0, i + 1).join(' '), words.slice(i + 1).join(' ')])
  const getLongestLine = (lines: string[]) => Math.max(...lines.map(getTextWidth))
  // The best split is the one whose longer line is shortest. Counted in letters, the first split
  // of that example has 10 and the second 13, so the first wins. On a tie the earlier break stays
  // in front, as sorting is stable. The fallback covers the single word, where the list is empty.
  return splits.sort((one, other) => getLongestLine(one) - getLongestLine(other))[0] ?? [headline]
}

/** Draws a text on a rounded background that is at most `maxWidth` wide. */
function drawBadge(text: string, x: number, y: number, height: number, maxWidth: number, colour: string): string {
  // The badge is as wide as its text plus its own height, which leaves half a height for each
  // round end. Taking the height off `maxWidth` first keeps the whole badge within the limit: with
  // 311.3 and a height of 57.8, the text gets at most 253.5.
  const size = Math.min(height * 0.52, (maxWidth - height) / getTextWidth(text))
  const width = getTextWidth(text) * size + height
  return (
    `<rect x="${x}" y="${y}" width="${width.toFixed(1)}" height="${height}" rx="${height / 2}" fill="${colour}"/>` +
    write(text, x + width / 2, y + height / 2 + size * 0.36, {
      size,
      width: width - height * 0.8,
      anchor: 'middle',
      colour: getTextColour(colour),
    })
  )
}

/** Draws a price such as "R$ 1.299,90": the whole reais are large, the cents and "à vista" small beside them. */
function drawPrice(price: string, x: number, y: number, size: number, colour: string, noteColour: string): string {
  // "R$ 1.299,90" becomes "1.299" and "90". The price needs its comma, because `cents` is written
  // without a check.
  const [reais = '', cents] = price.replace('R$ ', '').split(',')
  // "R$" is drawn at half size, so its measured width, including the space, is halved too.
  // Otherwise the gap before the reais would be too wide.
  const reaisLeft = x + getTextWidth('R$ ') * size * 0.5
  const reaisRight = reaisLeft + getTextWidth(reais) * size
  return (
    write('R$', x, y, { size: size * 0.5, colour }) +
    write(reais, reaisLeft, y, { size, colour }) +
    write(`,${cents}`, reaisRight, y - size * 0.35, { size: size * 0.5, colour }) +
    write('à vista', reaisRight + size * 0.06, y, { size: size * 0.3, colour: noteColour })
  )
}

/** Draws a low banner with a product, a headline and a badge to tap on. */
function drawStrip(headline: string, badge: string, ground: string, kind: DrawingKind, brand: CatalogueBrand): string {
  return svg(
    696,
    90,
    `${definePaints(brand.colour, brand.accent)}<rect width="696" height="90" fill="${ground}"/><path d="M0 0H104L80 90H0Z" fill="#fff"/>${place(8, 4, 0.205, drawArticle(kind, { brand }))}` +
      write(headline, 122, 55, { size: 28, width: 380, colour: getTextColour(ground) }) +
      drawBadge(badge, 532, 23, 44, 148, getAccentColour(ground)),
  )
}

/**
 * Two decimals at least, so 189 becomes "R$ 189,00" and `drawPrice` finds its comma. The "R$ "
 * with a plain space is also what `drawAdvertisement` and `drawPrice` look for.
 */
const formatReais = (amount: number) => `R$ ${amount.toLocaleString('pt-BR', { minimumFractionDigits: 2 })}`

/** A banner with the function that draws its picture. */
interface DrawnBanner extends CatalogueBanner {
  draw: () => string
}

const strips: DrawnBanner[] = [
  ['frete-gratis', 'Frete grátis para Sul e Sudeste', 'Aproveite', '/hotsite/frete-gratis', '#1d992e', 'wheelbarrow', 'Vexi'],
  ['outlet', 'Outlet: até 30% a menos no PIX', 'Ver ofertas', '/outlet', '#d8222a', 'grinder', 'KVO'],
  ['bateria', 'Troque o fio pela bateria', 'Conheça', '/hotsite/ferramentas-a-bateria', '#12243a', 'cordlessDrill', 'Drovak'],
].map(([name, headline, badge, link, ground, kind, brand]) => ({
  title: headline!,
  image: `/banners/faixa-${name}.svg`,
  link: link!,
  // The rows are plain lists of texts, so the compiler checks neither their length nor the kind. A
  // new row needs all seven values in the same order, and a kind that exists.
  draw: () => drawStrip(headline!, badge!, ground!, kind as DrawingKind, getBrand(brand!)),
}))

/** Creates a large banner for one product, with its price. */
function createProductBanner(code: number, kicker: string, headline: string): DrawnBanner {
  // The code must belong to an existing product, because the slug is read while the module loads:
  // an unknown code would stop the import, not just this banner.
  const product = findProduct(code)!
  return {
    title: headline,
    image: `/banners/tematica-${code}.svg`,
    link: `/produto/${code}/${product.slug}`,
    draw: () =>
      drawAdvertisement(720, 340, {
        kicker,
        headline,
        offer: formatReais(product.cashPrice),
        brand: product.brand,
        kinds: [pictureFacts.get(code)!.kind],
      }),
  }
}

function createThemeBanner(name: string, link: string, advert: Advertisement): DrawnBanner {
  return { title: advert.headline, image: `/banners/tematica-${name}.svg`, link, draw: () => drawAdvertisement(720, 340, advert) }
}

const thematic: DrawnBanner[] = [
  createProductBanner(showcases['in stock']!.code, 'Oferta da semana', 'Furadeira com maleta'),
  createThemeBanner('solda', '/categorias/5/solda', {
    kicker: 'Semana da solda',
    headline: 'Tudo para soldar',
    offer: 'Até 12x sem juros',
    brand: getBrand('Soldanor'),
    kinds: ['welder', 'weldingMask'],
  }),
  createProductBanner(showcases['extended warranty']!.code, 'Casa limpa sem esforço', 'Lavadora de pressão'),
  createThemeBanner('oficina', '/hotsite/monte-sua-oficina', {
    kicker: 'Mecânica',
    headline: 'Monte sua oficina',
    offer: 'Até 25% OFF',
    brand: getBrand('Tolma'),
    kinds: ['toolCart', 'floorJack'],
  }),
  createThemeBanner('jardim', '/categorias/9/jardim-e-limpeza', {
    kicker: 'Festival do jardim',
    headline: 'Grama em dia',
    offer: 'Frete grátis Sul e Sudeste',
    brand: getBrand('Gramavel'),
    kinds: ['lawnMower', 'brushCutter'],
  }),
]

/** Banners for the store's own brands. The app shows them as wide as the screen, and doesn't crop them. */
const houseCampaigns: DrawnBanner[] = (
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
    draw: () => drawAdvertisement(780, 490, { kicker: 'Marca exclusiva Torvale', headline: name, offer, brand, kinds }),
  }
})

const segments: DrawnBanner[] = (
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
  // Takes turns among the first three brands for their colours: the fourth segment, "Jardinagem",
  // looks like the first, "Marcenaria".
  draw: () => drawCategoryPicture(kind, brands[i % 3]!),
}))

/** The round buttons below "Encontre na KVO". */
const roundButtons: DrawnBanner[] = (
  [
    ['KVO TOLMA VEXI', 'marcas', '/hotsite/marcas-proprias'],
    ['NOSSAS LOJAS', 'lojas', '/nossas-lojas'],
    ['MONTE SEU NEGÓCIO', 'negocio', '/monte-seu-negocio'],
    ['SEJA AFILIADO', 'afiliado', '/seja-afiliado'],
    ['CARNÊ E FINANCIAMENTO', 'carne', '/carne-e-financiamento'],
    ['FERRAMENTAS ELÉTRICAS', 'furadeira', '/categorias/1/ferramentas-eletricas'],
  ] as [string, keyof typeof icons, string][]
).map(([title, name, link]) => ({ title, image: `/banners/icone-${name}.svg`, link, draw: () => icons[name] }))

/**
 * These cards have no `draw`, as their images aren't among the `bannerPictures`: the path is made
 * from the kind of drawing.
 */
const categoryCards: CatalogueBanner[] = categories.map(({ id, name, slug, picture }) => ({
  title: name,
  image: `/256/${picture}`,
  link: `/categorias/${id}/${slug}`,
}))

const toBanners = (list: DrawnBanner[]): CatalogueBanner[] => list.map(({ title, image, link }) => ({ title, image, link }))

/** The banners of the home, by the groups of the banner service. */
export const homeBanners: Record<BannerGroup, CatalogueBanner[]> = {
  'side-banner': toBanners(strips),
  thematic: toBanners(thematic),
  categories: categoryCards,
  segments: toBanners(segments),
  'find-in-store': toBanners(roundButtons),
  'brand-banners': toBanners(houseCampaigns),
}

/** Draws a customer with a helmet and a megaphone, for the affiliate programme. */
function drawAffiliate(width: number, height: number, { middle = width / 2, size = height, ground = '#ffc400' } = {}): string {
  // The figure stands on the lower edge, whatever its size. For the page with a text on top, size
  // 200 in a height of 360 leaves the upper 160 units free of it, and the middle at 650 puts it
  // between 550 and 750 of 780.
  const { colour, accent } = getBrand('KVO')
  return svg(
    width,
    height,
    `${definePaints(colour, accent)}<rect width="${width}" height="${height}" fill="${ground}"/><circle cx="${middle}" cy="${height - size * 0.38}" r="${size * 0.56}" fill="#fff" opacity=".45"/>` +
      place(
        middle - size / 2,
        height - size,
        size / 400,
        '<path d="M70 400C70 300 130 276 200 276S330 300 330 400Z" fill="url(#body)"/><path d="M168 236H232V290C220 312 180 312 168 290Z" fill="#b97a50"/><path d="M132 150C132 230 166 262 200 262S268 230 268 150Z" fill="#cf9064"/>' +
          '<circle cx="174" cy="182" r="7" fill="#23272e"/><circle cx="226" cy="182" r="7" fill="#23272e"/><path d="M170 216C184 238 216 238 230 216Z" fill="#fff"/><path d="M120 152C120 90 156 62 200 62S280 90 280 152Z" fill="url(#shade)"/><path d="M104 146H296C304 146 304 164 296 164H104C96 164 96 146 104 146Z" fill="url(#body)"/>' +
          '<path d="M318 258L386 214V326L318 290Z" fill="#d8222a"/><path d="M286 256H320V292H286Z" fill="#fff"/><path d="M250 330C276 330 290 316 296 288" fill="none" stroke="#cf9064" stroke-width="26" stroke-linecap="round"/>',
      ),
  )
}

/** Draws tools on the wall of a workshop. The pages of the business kits show their title on it. */
function drawWorkshopWall(): string {
  const brand = getBrand('KVO')
  // Six tools fill the grid of three columns and two rows below. At half scale each takes 200
  // units, so the last one ends at 730 by 425, inside 780 by 440. A seventh would start a row at
  // 440, out of sight.
  const tools: DrawingKind[] = ['hammer', 'pliers', 'drill', 'spanner', 'handSaw', 'grinder']
  return svg(
    780,
    440,
    `${definePaints(brand.colour, brand.accent)}<rect width="780" height="440" fill="#12243a"/><g opacity=".3">${tools.map((kind, i) => place(20 + (i % 3) * 255, 10 + Math.floor(i / 3) * 215, 0.5, drawArticle(kind, { brand }))).join('')}</g>`,
  )
}

/** The pictures of pages other than the home, by file name. */
const otherPictures: Record<string, () => string> = {
  // the app itself contains the next four names
  'BG_FUNDO.jpg': drawWorkshopWall,
  'carinha-afiliados-mobile.png': () => drawAffiliate(780, 400),
  // the page shows a text on its upper half
  'topo_afiliados.jpg': () => drawAffiliate(780, 360, { middle: 650, size: 200, ground: '#12243a' }),
  'afiliados-jpeg.jpg': () => drawAffiliate(780, 440),
  'ao-vivo.svg': () => drawStrip('Torvale ao vivo, hoje', 'Assista', '#d8222a', 'cordlessDrill', getBrand('Marteluz')),
  'outlet.svg': () =>
    drawAdvertisement(720, 340, {
      kicker: 'Últimas peças',
      headline: 'Outlet Torvale',
      offer: 'Até 30% OFF',
      brand: getBrand('Tolma'),
      kinds: ['toolbox', 'drill'],
    }),
  'preco-exclusivo.svg': () => drawStrip('Preço exclusivo para você', 'Aproveite', '#12243a', 'socketSet', getBrand('KVO')),
  'monte-seu-negocio.svg': () =>
    drawAdvertisement(780, 440, {
      kicker: 'Kits completos',
      headline: 'Monte seu negócio',
      offer: 'Escolha o seu',
      brand: getBrand('KVO'),
      kinds: ['toolCart', 'compressor'],
    }),
  'afiliados.svg': () =>
    drawAdvertisement(780, 440, {
      kicker: 'Programa de afiliados',
      headline: 'Indique e ganhe',
      offer: 'Comissão em cada venda',
      brand: getBrand('Vexi'),
      kinds: ['toolbox', 'cordlessDrill'],
    }),
}

/** Draws a brand's banner with one of its products. */
function drawBrandBanner(brand: CatalogueBrand): string {
  // Compares the objects themselves, so `brand` has to be the same object that the products refer
  // to, and needs at least one product. The first one found supplies the drawing.
  const product = products.find(product => product.brand === brand)!
  const kinds = [pictureFacts.get(product.code)!.kind]
  return drawAdvertisement(780, 240, { kicker: 'Linha completa', headline: brand.name, offer: 'Até 10x sem juros', brand, kinds })
}

/** The functions that draw the banners, by file name. */
export const bannerPictures: Record<string, () => string> = {
  ...otherPictures,
  ...Object.fromEntries(brands.map(brand => [`marca-${brand.slug}.svg`, () => drawBrandBanner(brand)])),
  ...Object.fromEntries(
    [strips, thematic, houseCampaigns, segments, roundButtons].flat().map(each => [each.image.split('/').at(-1)!, each.draw]),
  ),
}
