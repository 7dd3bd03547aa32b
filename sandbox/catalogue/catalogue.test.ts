import { describe, expect, it } from 'vitest'
import { type DrawingKind, drawings } from './drawings'
import { brands, categories, findProduct, getReviews, homeBanners, picture, products, showcases } from './index'
import { productPicture } from './scene'

/** What is wrong with an XML text, as a strict reader would say; none when it is well-formed. */
function fault(xml: string): string | undefined {
  const open: string[] = []
  const rest = xml.replace(/<(\/?)([a-zA-Z]+)((?:\s+[\w:-]+="[^"<]*")*)\s*(\/?)>/g, (_, closing, name, attributes, single) => {
    const names = [...attributes.matchAll(/([\w:-]+)="/g)].map(match => match[1])
    if (new Set(names).size < names.length) open.push(`an attribute twice in ${name}`)
    if (closing && open.pop() !== name) open.push(`unexpected end of ${name}`)
    if (!closing && !single) open.push(name)
    return ''
  })
  if (open.length) return open.join(', ')
  const stray = /[<>]|&(?!#\d+;)|undefined|NaN/.exec(rest + xml.replace(/[<>]/g, ''))
  return stray ? `stray ${stray[0]}` : undefined
}

const showcase = (state: string) => findProduct(showcases[state]!.code)!

describe('products', () => {
  it('refer only to products that exist', () => {
    const missing = products.flatMap(({ voltages, similar, buyTogether, substitute }) =>
      [...voltages.map(each => each.code), ...similar, ...buyTogether, ...(substitute ? [substitute] : [])].filter(
        code => !findProduct(code),
      ),
    )
    expect(missing).toEqual([])
    expect(new Set(products.map(product => product.code)).size).toBe(products.length)
    expect(products.length).toBeGreaterThan(1500)
  })

  it('have figures that agree', () => {
    const wrong = products.filter(
      ({
        cashPrice,
        price,
        oldPrice,
        discount,
        installments,
        installmentCount,
        installmentValue,
        saleLimit,
        stock,
        discountBands,
      }) =>
        !(cashPrice > 0) ||
        price < cashPrice ||
        (oldPrice !== 0 && (oldPrice <= price || Math.abs(1 - cashPrice / oldPrice - discount / 100) > 0.006)) ||
        installments.some(each => each.total < cashPrice || Math.abs(each.value * each.count - each.total) > 0.07) ||
        Math.abs(installmentCount * installmentValue - price) > 0.07 ||
        saleLimit > stock ||
        (discountBands[0]?.cashPrice ?? cashPrice) !== cashPrice ||
        discountBands.some((band, i) => band.to < band.from || (i > 0 && band.from !== discountBands[i - 1]!.to + 1)),
    )
    expect(wrong.map(product => product.name)).toEqual([])
  })

  it('leave no shelf of the shop empty', () => {
    const sectors = new Set(products.map(product => product.sector.id))
    const all = categories.flatMap(category => category.subCategories.flatMap(sub => sub.sectors.map(sector => sector.id)))
    expect(all.filter(id => !sectors.has(id))).toEqual([])
    expect(brands.filter(brand => !products.some(product => product.brand === brand))).toEqual([])
  })
})

describe('pictures', () => {
  it('draws every kind of thing as well-formed SVG, in all views', () => {
    const faults = (Object.keys(drawings) as DrawingKind[]).flatMap(kind =>
      [0, 1, 2].flatMap(variant =>
        [1, 2, 3].map(
          view =>
            fault(productPicture(kind, { brand: brands[variant]!, variant, measure: '1/2" & 3/4"' }, view)) &&
            `${kind} ${variant} ${view}`,
        ),
      ),
    )
    expect(faults.filter(Boolean)).toEqual([])
  })

  it('has one for every product, category and banner, whatever the folder', () => {
    const names = [
      ...products.flatMap(product => product.pictures.slice(0, 1)),
      ...getReviews(showcase('1,200 ratings').code, { onlyWithVideo: true, size: 1 }).items.map(review => review.thumbnail!),
      ...categories.flatMap(category => [category.picture, ...category.subCategories.map(sub => sub.picture)]),
      ...brands.map(brand => `marca-${brand.slug}.svg`),
      ...[
        'sem-foto.svg',
        'selo-mais-vendido.svg',
        'logo.svg',
        'logo-escuro.svg',
        'ao-vivo.svg',
        'BG_FUNDO.jpg',
        'afiliados-jpeg.jpg',
      ],
    ].map(name => `/256/${name}?ims=60x60`)
    const banners = Object.values(homeBanners).flatMap(group => group.map(banner => banner.image))
    const faults = [...names, ...banners].map(path => [path, fault(picture(path) ?? '<missing>')]).filter(([, found]) => found)
    expect(faults).toEqual([])
    expect(picture('/256/1-1.svg')).toBeUndefined()
    expect(picture('/constructor')).toBeUndefined()
  })
})

describe('reviews', () => {
  it('come in pages that add up to the rating', () => {
    const { code, rating } = showcase('1,200 ratings')
    const all = getReviews(code, { size: 1200 }).items
    expect(rating.count).toBe(1200)
    expect(all.reduce((sum, review) => sum + review.stars, 0) / 1200).toBeCloseTo(rating.average, 1)
    expect(getReviews(code, { page: 3, size: 5 })).toEqual({ items: all.slice(10, 15), total: 1200, totalPages: 240 })
    expect(getReviews(code, { onlyWithVideo: true, size: 1200 }).items).toEqual(all.filter(review => review.videoUrl))
    expect(rating.withVideo).toBe(all.filter(review => review.videoUrl).length)
  })
})

describe('showcases', () => {
  const states: Record<string, object> = {
    'in stock': { availability: 'sale', stock: 140 },
    'sold out': { availability: 'sale', stock: 0 },
    'discontinued with substitute': { availability: 'discontinued', substitute: showcases.substitute!.code },
    'discontinued without substitute': { availability: 'discontinued', substitute: undefined },
    'gone with 4 similar': { availability: 'gone', similar: { length: 4 } },
    'gone with 5 similar': { availability: 'gone', similar: { length: 5 } },
    voltages: { voltages: [{ voltage: '110V', code: showcases['in stock']!.code }, { voltage: '220V' }] },
    'quantity bands': { discountBands: [{ from: 1 }, { from: 6 }, { from: 12 }] },
    'extended warranty': { warranties: [{ months: 12 }, { months: 24 }] },
    outlet: { exclusivePrice: { outlet: true } },
    'free shipping, regional': { freeShippingText: 'FRETE GRÁTIS - SUL E SUDESTE' },
    'free shipping, national': { freeShipping: 'national' },
    'express delivery': { expressDelivery: true },
    financing: { eligibleBndes: true },
    'no picture': { pictures: [] },
    'no rating': { rating: { count: 0, average: 0 } },
    'limited stock': { stock: 3, saleLimit: 3 },
    PMA: { isPma: true },
  }

  it.each(Object.entries(states))('%s', (state, expected) => expect(showcase(state)).toMatchObject(expected))

  it('exclusive prices, a foreign seller, an unsafe description', () => {
    expect(showcase('exclusive price running').exclusivePrice!.hoursLeft).toBeGreaterThan(0)
    expect(showcase('exclusive price ended').exclusivePrice!.hoursLeft).toBeLessThan(0)
    expect(showcase('marketplace seller').seller).toBeDefined()
    expect(showcase('unsafe description').description).toContain('<script>')
    expect(Object.values(showcases).filter(each => !findProduct(each.code))).toEqual([])
  })
})
