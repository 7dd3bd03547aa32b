/*
 * Checks the sandbox's catalogue as a whole: links between products, sums, pictures, reviews and
 * the products that stand for special states. Many tests gather the offenders into a list and
 * expect it to be empty, so a failure shows which product, path or picture is wrong. The picture
 * tests run the SVG text through `findXmlError`, a small checker that needs no parser. The
 * showcase tests go from a state's name through `showcases` to a code, and from there to the
 * product.
 */
import { describe, expect, it } from 'vitest'
import { toItemJson } from '../checkout/resume'
import { type DrawingKind, drawings } from './drawings'
import { brands, categories, findProduct, getReviews, homeBanners, picture, products, showcases } from './index'
import { roundUpToShopPrice } from './prices'
import { drawProductPicture } from './scene'
import type { CatalogueProduct } from './types'

/** Returns the first error in an XML text. Undefined if it is well-formed. */
function findXmlError(xml: string): string | undefined {
  // the elements that aren't closed yet, and errors
  const open: string[] = []
  // The replacement runs for its side effects: it visits the tags in order and uses `open` as a
  // stack. `<g><path/></g>` pushes g, skips the single path and pops g, which leaves nothing. Tags
  // become empty text, so `rest` keeps what didn't match as a tag.
  const rest = xml.replace(/<(\/?)([a-zA-Z]+)((?:\s+[\w:-]+="[^"<]*")*)\s*(\/?)>/g, (_, closing, name, attributes, single) => {
    const names = [...attributes.matchAll(/([\w:-]+)="/g)].map(match => match[1])
    // Errors share the stack with the names. A closing tag that pops an error doesn't match it and
    // pushes a new one, so the stack can't become empty again after an error.
    if (new Set(names).size < names.length) open.push(`an attribute twice in ${name}`)
    if (closing && open.pop() !== name) open.push(`unexpected end of ${name}`)
    if (!closing && !single) open.push(name)
    return ''
  })
  if (open.length) return open.join(', ')
  // `rest` shows angle brackets outside of matched tags. The second part still has the attributes,
  // so `x="NaN"` or a bare & in them is found too. Numeric references like `&#38;` pass, but named
  // ones like `&amp;` count as errors.
  const stray = /[<>]|&(?!#\d+;)|undefined|NaN/.exec(rest + xml.replace(/[<>]/g, ''))
  return stray ? `stray ${stray[0]}` : undefined
}

/**
 * A name that isn't in `showcases` throws here, at `.code`.
 */
const findShowcase = (state: string) => findProduct(showcases[state]!.code)!

describe('products', () => {
  it('have variants, companions and substitutes that exist', () => {
    const missing = products.flatMap(({ voltages, similar, buyTogether, substitute }) =>
      [...voltages.map(each => each.code), ...similar, ...buyTogether, ...(substitute ? [substitute] : [])].filter(
        code => !findProduct(code),
      ),
    )
    expect(missing).toEqual([])
    expect(new Set(products.map(product => product.code)).size).toBe(products.length)
    // An empty catalogue would pass both checks above, so this one makes sure that they had
    // something to look at.
    expect(products.length).toBeGreaterThan(1500)
  })

  it('have prices, instalments and quantities that fit together', () => {
    const wrong = products.filter(product => {
      const { cashPrice, price, oldPrice, discount, installments, saleLimit, stock, discountBands } = product
      // The discount is measured from the cash price. The tolerance leaves room for a whole
      // percentage, which is off by 0.005 at most: 85 instead of 120 is 29.17 % off, and a
      // discount of 29 differs by 0.0017.
      const isOldPriceRight = oldPrice > price && Math.abs(1 - cashPrice / oldPrice - discount / 100) <= 0.006
      const isPriceRight = cashPrice > 0 && price >= cashPrice && (oldPrice === 0 || isOldPriceRight)
      // Instalments rounded to the cent don't add up exactly: 3 × 33.33 is 99.99 for a total of
      // 100. Twelve of them can be off by 12 × 0.005 = 0.06, which is still within 0.07.
      const areInstallmentsRight =
        installments.every(each => each.total >= cashPrice && Math.abs(each.value * each.count - each.total) <= 0.07) &&
        Math.abs(product.installmentCount * product.installmentValue - price) <= 0.07
      // The first band has the product's own cash price, and the bands follow each other without
      // gap or overlap: if one ends at 5, the next starts at 6. A product without bands passes.
      const areBandsRight =
        (discountBands[0]?.cashPrice ?? cashPrice) === cashPrice &&
        discountBands.every((band, i) => band.to >= band.from && (i === 0 || band.from === discountBands[i - 1]!.to + 1))
      return !isPriceRight || !areInstallmentsRight || !areBandsRight || saleLimit > stock
    })
    expect(wrong.map(product => product.name)).toEqual([])
  })

  it('never cost less than the amount from which their price is rounded up', () => {
    // These are the amounts from 0.00 to 199.99 in steps of a cent. Dividing a whole number each
    // time keeps rounding errors from adding up.
    const amounts = Array.from({ length: 20_000 }, (_, cents) => cents / 100)
    expect(amounts.filter(amount => roundUpToShopPrice(amount) < amount)).toEqual([])
  })

  it('include at least one for each sector and brand', () => {
    const sectors = new Set(products.map(product => product.sector.id))
    const allSectors = categories.flatMap(category => category.subCategories.flatMap(sub => sub.sectors.map(sector => sector.id)))
    expect(allSectors.filter(id => !sectors.has(id))).toEqual([])
    // Brands are compared by identity, so a product must hold the very object from `brands`, not a
    // copy.
    expect(brands.filter(brand => !products.some(product => product.brand === brand))).toEqual([])
  })
})

describe('pictures', () => {
  it('are well-formed SVG for every kind of product, in all views', () => {
    // Each kind is drawn nine times, with three variants and three views. The measure contains
    // quotes and an ampersand, which break the XML if a drawing doesn't escape them.
    const faults = (Object.keys(drawings) as DrawingKind[]).flatMap(kind =>
      [0, 1, 2].flatMap(variant =>
        [1, 2, 3].map(
          view =>
            findXmlError(drawProductPicture(kind, { brand: brands[variant]!, variant, measure: '1/2" & 3/4"' }, view)) &&
            `${kind} ${variant} ${view}`,
        ),
      ),
    )
    expect(faults.filter(Boolean)).toEqual([])
  })

  it('exist for every product, category and banner, whatever folder is asked for', () => {
    // `slice(0, 1)` instead of `[0]` adds nothing for a product without pictures. The folder and
    // the query put around each name must not matter to `picture`.
    const names = [
      ...products.flatMap(product => product.pictures.slice(0, 1)),
      ...getReviews(findShowcase('1,200 ratings').code, { onlyWithVideo: true, size: 1 }).items.map(review => review.thumbnail!),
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
    // A path without a picture becomes an unclosed tag, which `findXmlError` reports as "missing".
    const faults = [...names, ...banners]
      .map(path => [path, findXmlError(picture(path) ?? '<missing>')])
      .filter(([, found]) => found)
    expect(faults).toEqual([])
    expect(picture('/256/1-1.svg')).toBeUndefined()
    // Plain objects inherit `constructor`, so a careless lookup by name would find something here.
    expect(picture('/constructor')).toBeUndefined()
  })
})

describe('reviews', () => {
  it('come in pages, and their average is the product’s rating', () => {
    const { code, rating } = findShowcase('1,200 ratings')
    const all = getReviews(code, { size: 1200 }).items
    expect(rating.count).toBe(1200)
    expect(all.reduce((sum, review) => sum + review.stars, 0) / 1200).toBeCloseTo(rating.average, 1)
    // Pages count from 1: page 3 with 5 per page skips 10 reviews and holds those at 10 to 14, and
    // 1200 / 5 makes 240 pages.
    expect(getReviews(code, { page: 3, size: 5 })).toEqual({ items: all.slice(10, 15), total: 1200, totalPages: 240 })
    expect(getReviews(code, { onlyWithVideo: true, size: 1200 }).items).toEqual(all.filter(review => review.videoUrl))
    expect(rating.withVideo).toBe(all.filter(review => review.videoUrl).length)
  })
})

describe('showcases', () => {
  // The keys are names in `showcases` and also the titles of the tests. `toMatchObject` compares
  // just the fields given here, but a list must have the same length, so "quantity bands" needs
  // exactly three. `{ length: 4 }` looks at the length alone.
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

  it.each(Object.entries(states))('%s', (state, expected) => expect(findShowcase(state)).toMatchObject(expected))

  it('only one product is a kit', () => {
    const toItem = (product: CatalogueProduct) =>
      toItemJson({ product, quantity: 1, warrantyId: null, priceCode: null, cashPrice: product.cashPrice, price: product.price })
    // The flag in the checkout's JSON tells the kit from other products, so this also fails if a
    // change there sets it for more of them.
    const kits = products.filter(product => toItem(product).exibeMensagemDeFrete)
    expect(kits.map(({ code }) => code)).toEqual([1017])
  })

  it('exclusive prices, another seller, an unsafe description', () => {
    expect(findShowcase('exclusive price running').exclusivePrice!.hoursLeft).toBeGreaterThan(0)
    expect(findShowcase('exclusive price ended').exclusivePrice!.hoursLeft).toBeLessThan(0)
    expect(findShowcase('marketplace seller').seller).toBeDefined()
    expect(findShowcase('unsafe description').description).toContain('<script>')
    // This covers the showcases that no test above looks up.
    expect(Object.values(showcases).filter(each => !findProduct(each.code))).toEqual([])
  })
})
