import { assortment, type CategoryPlan, type Line } from './assortment'
import { describe } from './descriptions'
import type { DrawingKind } from './drawings'
import {
  buildDiscountBands,
  buildInstallments,
  buildWarranties,
  getInterestFreeCount,
  setExclusivePrice,
  shopPrice,
  shopPriceFrom,
  toCents,
} from './prices'
import { Random } from './random'
import { calculateRating } from './reviews'
import { planByProduct, showcases } from './showcases'
import { toSlug } from './slug'
import type { CatalogueBrand, CatalogueCategory, CatalogueProduct, CatalogueSector, CatalogueSubCategory } from './types'
import { brands, getBrand, sellers } from './vendors'

const random = new Random(20260701)

let subCategoryId = 3
let sectorId = 2

export const categories: CatalogueCategory[] = assortment.map(({ id, name, subCategories }) => ({
  id,
  name,
  slug: toSlug(name),
  picture: `categoria-${id}.svg`,
  subCategories: subCategories.map(sub => {
    subCategoryId += 5
    return {
      id: subCategoryId,
      name: sub.name,
      slug: toSlug(sub.name),
      picture: `subcategoria-${subCategoryId}.svg`,
      sectors: sub.sectors.map(({ name: sectorName }) => {
        sectorId += 3
        return { id: sectorId, name: sectorName, slug: toSlug(sectorName) }
      }),
    }
  }),
}))

/** What the picture of a product is drawn from. */
export interface PictureFacts {
  kind: DrawingKind
  variant: number
  /** The first word of the size, such as "18V". */
  measure: string
}

export const pictureFacts = new Map<number, PictureFacts>()

interface Place {
  category: CatalogueCategory
  subCategory: CatalogueSubCategory
  sector: CatalogueSector
}

let lastCode = 10_230
const NEWEST = Date.UTC(2026, 5, 30)
const DAY = 86_400_000

/** Prices and everything that follows from them. */
function settlePrices(product: CatalogueProduct, reducedBy: number) {
  const { cashPrice } = product
  const wanted = cashPrice < 20 || product.isPma ? cashPrice : shopPriceFrom(cashPrice / 0.93)
  product.price = wanted
  product.cashDiscount = Math.round((1 - cashPrice / wanted) * 1000) / 10
  product.oldPrice = reducedBy ? shopPriceFrom(wanted / (1 - reducedBy)) : 0
  product.saved = product.oldPrice ? toCents(product.oldPrice - cashPrice) : 0
  product.discount = product.oldPrice ? Math.round((product.saved / product.oldPrice) * 100) : 0
  product.installmentCount = getInterestFreeCount(wanted)
  product.installmentValue = toCents(wanted / product.installmentCount)
  product.points = Math.floor(cashPrice)
  if (cashPrice >= 150) product.warranties = buildWarranties(product.code, cashPrice, product.installmentCount)
}

function stockOf(): number {
  const luck = random.next()
  return luck < 0.05 ? 0 : luck < 0.12 ? random.between(1, 5) : random.between(8, 320)
}

function makeProduct(
  line: Line,
  size: string,
  at: number,
  voltage: string | undefined,
  brand: CatalogueBrand,
  place: Place,
): CatalogueProduct {
  const measure = `${size}${voltage && !size.includes('Bivolt') ? ` ${voltage}` : ''}`
  const name = `${line.name} ${measure} - ${brand.name}`
  const plan = planByProduct.get(name)
  lastCode += random.between(3, 29)
  const code = plan?.code ?? lastCode
  const share = line.sizes.length > 1 ? at / (line.sizes.length - 1) : 0
  const between = ([from, to]: [number, number]) => from * (to / from) ** share
  const stock = stockOf()
  const cashPrice = shopPrice(between(line.price) * (0.86 + ((brand.id * 7) % 30) / 100))
  const freeShipping = cashPrice < 299 ? 'none' : random.pick(['none', 'none', 'national', 'regional'] as const)
  const variant = (brand.id + at) % 3
  const product: CatalogueProduct = {
    code,
    sku: 500_000 + code,
    name,
    slug: toSlug(name),
    reference: `${brand.name.slice(0, 2).toUpperCase()}${line.kind.slice(0, 2).toUpperCase()}-${100 + at * 20 + (brand.id % 17)}${voltage === '220V' ? 'B' : ''}`,
    brand,
    ...place,
    // Long, and read for one product at a time: made when asked for, which keeps the start short.
    get description() {
      return plan?.description ?? describe(this, line.name, measure, variant === 0)
    },
    get installments() {
      return buildInstallments(this.price, this.isCashOnCard ? toCents(this.price - this.cashPrice) : 0)
    },
    pictures: [1, 2, 3].map(view => `${code}-${view}.svg`),
    cashPrice,
    price: 0,
    oldPrice: 0,
    saved: 0,
    discount: 0,
    cashDiscount: 0,
    isPma: random.chance(0.05),
    installmentCount: 1,
    installmentValue: 0,
    discountBands: [],
    availability: 'sale',
    stock,
    saleLimit: Math.min(stock, cashPrice < 100 ? 60 : 10),
    voltage: voltage ?? (size.includes('Bivolt') ? 'Bivolt' : undefined),
    voltages: [],
    warranties: [],
    points: 0,
    freeShipping,
    freeShippingText: { none: '', national: 'FRETE GRÁTIS - TODO O BRASIL', regional: 'FRETE GRÁTIS - SUL E SUDESTE' }[
      freeShipping
    ],
    expressDelivery: between(line.weight) < 12 && random.chance(0.35),
    weight: Math.round(between(line.weight) * 100) / 100,
    eligibleBndes: cashPrice >= 1500,
    buyTogether: [],
    similar: [],
    rating: calculateRating(code, random.chance(0.12) ? 0 : Math.floor(2 + random.next() ** 3 * 140)),
    sold: Math.floor(random.next() ** 2 * 9000),
    launched: new Date(NEWEST - random.between(0, 1800) * DAY).toISOString().slice(0, 10),
  }
  pictureFacts.set(code, { kind: line.kind, variant, measure: size.split(' ').slice(0, 2).join(' ') })

  if (!brand.house && random.chance(0.1)) {
    product.seller = random.pick(sellers)
    product.expressDelivery = false
  }
  if (random.chance(0.02)) {
    product.availability = 'discontinued'
    product.stock = 0
    product.saleLimit = 0
  }
  if (cashPrice < 60 && product.saleLimit >= 24 && random.chance(0.4))
    product.discountBands = buildDiscountBands(cashPrice, product.saleLimit)
  if (cashPrice > 120 && product.stock > 5 && random.chance(0.04))
    setExclusivePrice(product, `OUTLET${code}`, random.between(8, 90), true)
  plan?.prepare(product)
  product.saleLimit = Math.min(product.saleLimit, product.stock)
  settlePrices(product, random.chance(0.45) ? random.between(5, 35) / 100 : 0)
  if (product.sold > 8300) product.seal = 'selo-mais-vendido.svg'
  return product
}

function makeCategory(plan: CategoryPlan, category: CatalogueCategory): CatalogueProduct[] {
  const makers = [...brands.filter(brand => brand.house), ...plan.brands.map(getBrand)]
  return plan.subCategories.flatMap((subPlan, subIndex) => {
    const subCategory = category.subCategories[subIndex]!
    return subPlan.sectors.flatMap(({ lines }, sectorIndex) => {
      const sector = subCategory.sectors[sectorIndex]!
      return lines.flatMap((line, lineIndex) =>
        // No brand makes everything.
        makers
          .filter((_, i) => (i + sector.id + lineIndex) % 4)
          .flatMap(brand =>
            line.sizes.flatMap((size, at) => {
              const variants = (line.plug ? ['110V', '220V'] : [undefined]).map(voltage =>
                makeProduct(line, size, at, voltage, brand, { category, subCategory, sector }),
              )
              if (variants.length > 1) {
                const voltages = variants.map(({ code, voltage }) => ({ code, voltage: voltage! }))
                for (const variant of variants) variant.voltages = voltages
              }
              return variants
            }),
          ),
      )
    })
  })
}

export const products = assortment.flatMap((plan, i) => makeCategory(plan, categories[i]!))

/** What is bought along with a thing, by what its picture shows. */
const companions: Partial<Record<DrawingKind, DrawingKind[]>> = {
  drill: ['drillBits', 'goggles', 'cableReel'],
  cordlessDrill: ['battery', 'drillBits', 'toolbox'],
  rotaryHammer: ['drillBits', 'earmuffs', 'glove'],
  grinder: ['cuttingDisc', 'goggles', 'glove'],
  sander: ['sandpaper', 'goggles', 'vacuum'],
  circularSaw: ['sawBlade', 'earmuffs', 'level'],
  mitreSaw: ['sawBlade', 'earmuffs', 'tapeMeasure'],
  welder: ['electrodes', 'weldingMask', 'glove'],
  compressor: ['hose', 'paintSprayer', 'airTool'],
  paintSprayer: ['paintCan', 'hose', 'goggles'],
  paintRoller: ['paintCan', 'brush', 'ladder'],
  hammer: ['pliers', 'handSaw', 'tapeMeasure'],
  chainsaw: ['oil', 'helmet', 'glove'],
  brushCutter: ['oil', 'goggles', 'boot'],
  floorJack: ['ratchet', 'glove', 'flashlight'],
}

function groupBy<T, K>(list: T[], keyOf: (item: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>()
  for (const item of list) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

/** Ties products to each other, once all exist. */
function relate() {
  const offered = products.filter(each => each.availability === 'sale' && each.stock > 0)
  const byKind = groupBy(offered, each => pictureFacts.get(each.code)!.kind)
  const bySubCategory = groupBy(offered, each => each.subCategory.id)
  for (const [index, product] of products.entries()) {
    const { kind } = pictureFacts.get(product.code)!
    const own = [product.code, ...product.voltages.map(each => each.code)]

    const neighbours = bySubCategory.get(product.subCategory.id) ?? []
    // Leaps rather than steps, so that not all are sizes of one thing.
    const leap = [7, 5, 3].find(each => neighbours.length % each) ?? 1
    for (let i = 0; i < neighbours.length && product.similar.length < 12; i++) {
      const like = neighbours[(index + i * leap) % neighbours.length]!
      if (!own.includes(like.code)) product.similar.push(like.code)
    }
    if (product.availability !== 'sale' || product.stock === 0) {
      if (product.availability === 'discontinued' && index % 2 && !product.substitute) product.substitute = product.similar[0]
      continue
    }
    for (const companion of companions[kind] ?? ['glove', 'toolbox', 'goggles']) {
      const choice = byKind.get(companion as DrawingKind) ?? []
      const found = choice[index % choice.length]
      if (found && !own.includes(found.code)) product.buyTogether.push(found.code)
    }
  }
}
relate()

const byCode = new Map(products.map(product => [product.code, product]))

export const findProduct = (code: number): CatalogueProduct | undefined => byCode.get(code)

const showcase = (state: string) => findProduct(showcases[state]!.code)!
showcase('gone with 4 similar').similar.length = 4
showcase('gone with 5 similar').similar.length = 5
showcase('discontinued without substitute').substitute = undefined
