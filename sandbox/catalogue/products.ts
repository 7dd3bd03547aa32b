/*
 * Builds the whole catalogue in memory while the module loads. The category tree comes first, then
 * a product for each chosen brand, size and voltage, then the links between products, and last the
 * lookup by code with a few corrections for showcases. Each stage reads what the earlier ones left
 * behind, so the order of the top-level statements matters. The random generator and the running
 * ids and codes are shared too: an insertion early in the assortment changes what follows it.
 */
import { assortment, type CategoryPlan, type ProductLine } from './assortment'
import { describe } from './descriptions'
import type { DrawingKind } from './drawings'
import {
  buildDiscountBands,
  buildInstallments,
  buildWarranties,
  getInterestFreeCount,
  roundToShopPrice,
  roundUpToShopPrice,
  setExclusivePrice,
  toCents,
} from './prices'
import { Random } from './random'
import { calculateRating } from './reviews'
import { planByProduct, showcases } from './showcases'
import { toSlug } from './slug'
import type { CatalogueBrand, CatalogueCategory, CatalogueProduct, CatalogueSector, CatalogueSubCategory } from './types'
import { brands, getBrand, sellers } from './vendors'

const random = new Random(20260701)

/**
 * Both counters are raised before use, so the first sub-category gets the id 8 and the first
 * sector 5. They run on across categories, which keeps the ids unique within each level.
 */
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

/** What the picture of a product shows. */
export interface PictureFacts {
  kind: DrawingKind
  /** 0, 1 or 2: a small difference between products of one kind. */
  variant: number
  /** The first two words of the size, such as "2 t". */
  measure: string
}

/** By product code. */
export const pictureFacts = new Map<number, PictureFacts>()

interface Section {
  category: CatalogueCategory
  subCategory: CatalogueSubCategory
  sector: CatalogueSector
}

let lastCode = 10_230
/**
 * Months count from 0 here, so this is 30 June 2026. Launch dates are counted back from it and not
 * from today, so they don't move with the clock.
 */
const NEWEST = Date.UTC(2026, 5, 30)
const DAY = 86_400_000

/** Calculates all other prices from the cash price. `reduction` is the share by which the old price was reduced, 0 for none. */
function setPrices(product: CatalogueProduct, reduction: number) {
  const { cashPrice } = product
  const hasOnePrice = cashPrice < 20 || product.isPma
  // A cash price of 89,90 gives 96,67 and so a price of 96,90, with a cash discount of 7,2 %. With
  // a reduction of 0.2 the old price is 121,13, rounded up to 129,90, so 40,00 are saved, or 31 %.
  const price = hasOnePrice ? cashPrice : roundUpToShopPrice(cashPrice / 0.93)
  product.price = price
  product.cashDiscount = Math.round((1 - cashPrice / price) * 1000) / 10
  product.oldPrice = reduction ? roundUpToShopPrice(price / (1 - reduction)) : 0
  product.saved = product.oldPrice ? toCents(product.oldPrice - cashPrice) : 0
  product.discount = product.oldPrice ? Math.round((product.saved / product.oldPrice) * 100) : 0
  product.installmentCount = getInterestFreeCount(price)
  product.installmentValue = toCents(price / product.installmentCount)
  product.points = Math.floor(cashPrice)
  if (cashPrice >= 150) product.warranties = buildWarranties(product.code, cashPrice, product.installmentCount)
}

/** Returns a random stock. 5 % of all products are sold out, 7 % have at most five units left. */
function pickStock(): number {
  // One number decides both cases: the 7 % with few units lie between 0.05 and 0.12.
  const chance = random.next()
  if (chance < 0.05) return 0
  return chance < 0.12 ? random.between(1, 5) : random.between(8, 320)
}

const shippingTexts = { none: '', national: 'FRETE GRÁTIS - TODO O BRASIL', regional: 'FRETE GRÁTIS - SUL E SUDESTE' }

/**
 * Creates one size of a product line. Don't change the order of calls to `random`: all products share its numbers, so the
 * whole catalogue would change.
 */
function createProduct(
  line: ProductLine,
  sizeIndex: number,
  voltage: string | undefined,
  brand: CatalogueBrand,
  section: Section,
): CatalogueProduct {
  const size = line.sizes[sizeIndex]!
  const isBivolt = size.includes('Bivolt')
  const measure = voltage && !isBivolt ? `${size} ${voltage}` : size
  const name = `${line.name} ${measure} - ${brand.name}`
  // The plan is found by the full name, including size, voltage and brand. Renaming any of these
  // detaches it.
  const plan = planByProduct.get(name)
  // The counter moves on even if the plan brings its own code, so adding a plan doesn't shift the
  // codes of other products.
  lastCode += random.between(3, 29)
  const code = plan?.code ?? lastCode
  // 0 for the smallest size of the line, 1 for the largest
  const relativeSize = line.sizes.length > 1 ? sizeIndex / (line.sizes.length - 1) : 0
  // Sizes grow by equal factors, not equal steps: a range from 100 to 400 over three sizes gives
  // 100, 200 and 400. The smallest value must be above 0.
  const scaleToSize = ([smallest, largest]: [number, number]) => smallest * (largest / smallest) ** relativeSize
  const stock = pickStock()
  // The brand shifts the price by a factor from 0.86 to 1.15. Brand 3 has 1.07, so 200 becomes 214
  // and then 209,90.
  const cashPrice = roundToShopPrice(scaleToSize(line.price) * (0.86 + ((brand.id * 7) % 30) / 100))
  const freeShipping = cashPrice < 299 ? 'none' : random.pick(['none', 'none', 'national', 'regional'] as const)
  const variant = (brand.id + sizeIndex) % 3
  const product: CatalogueProduct = {
    code,
    sku: 500_000 + code,
    name,
    slug: toSlug(name),
    reference: `${brand.name.slice(0, 2).toUpperCase()}${line.kind.slice(0, 2).toUpperCase()}-${100 + sizeIndex * 20 + (brand.id % 17)}${voltage === '220V' ? 'B' : ''}`,
    brand,
    ...section,
    // descriptions are long, so each is built only when it is read: that keeps the start short
    get description() {
      return plan?.description ?? describe(this, line.name, measure, variant === 0)
    },
    // Calculated at each read, because the price is still 0 while this object is being built.
    // Spreading a product into a new object runs the getter and stores its result as a plain
    // value.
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
    voltage: voltage ?? (isBivolt ? 'Bivolt' : undefined),
    voltages: [],
    warranties: [],
    points: 0,
    freeShipping,
    freeShippingText: shippingTexts[freeShipping],
    expressDelivery: scaleToSize(line.weight) < 12 && random.chance(0.35),
    weight: Math.round(scaleToSize(line.weight) * 100) / 100,
    eligibleBndes: cashPrice >= 1500,
    buyTogether: [],
    similar: [],
    rating: calculateRating(code, random.chance(0.12) ? 0 : Math.floor(2 + random.next() ** 3 * 140)),
    sold: Math.floor(random.next() ** 2 * 9000),
    launched: new Date(NEWEST - random.between(0, 1800) * DAY).toISOString().slice(0, 10),
  }
  pictureFacts.set(code, { kind: line.kind, variant, measure: size.split(' ').slice(0, 2).join(' ') })

  addRandomTraits(product)
  // The plan comes after the random traits so that it can override them. The sale limit is then
  // cut to the final stock, and the prices follow last because they depend on the final cash price
  // and `isPma`.
  plan?.prepare(product)
  product.saleLimit = Math.min(product.saleLimit, product.stock)
  setPrices(product, random.chance(0.45) ? random.between(5, 35) / 100 : 0)
  if (product.sold > 8300) product.seal = 'selo-mais-vendido.svg'
  return product
}

/** Gives some products another seller, quantity discounts or an outlet price, and discontinues a few. */
function addRandomTraits(product: CatalogueProduct) {
  const { code, cashPrice } = product
  // The number is drawn only if the first condition holds, here and in the checks below. Changing
  // such a condition therefore also changes the products that come later.
  if (!product.brand.house && random.chance(0.1)) {
    product.seller = random.pick(sellers)
    product.expressDelivery = false
  }
  // The zeros also rule out quantity discounts and an outlet price below, since those need a sale
  // limit of 24 and more than five units.
  if (random.chance(0.02)) {
    product.availability = 'discontinued'
    product.stock = 0
    product.saleLimit = 0
  }
  if (cashPrice < 60 && product.saleLimit >= 24 && random.chance(0.4))
    product.discountBands = buildDiscountBands(cashPrice, product.saleLimit)
  if (cashPrice > 120 && product.stock > 5 && random.chance(0.04))
    setExclusivePrice(product, `OUTLET${code}`, random.between(8, 90), { isOutlet: true })
}

/** Creates all products of a category. */
function createProducts(plan: CategoryPlan, category: CatalogueCategory): CatalogueProduct[] {
  const categoryBrands = [...brands.filter(brand => brand.house), ...plan.brands.map(getBrand)]
  return plan.subCategories.flatMap((subPlan, subIndex) => {
    // Plans and categories are matched by position, so both must keep the order of the assortment.
    const subCategory = category.subCategories[subIndex]!
    return subPlan.sectors.flatMap(({ lines }, sectorIndex) => {
      const sector = subCategory.sectors[sectorIndex]!
      return lines.flatMap((line, lineIndex) => {
        // every fourth brand is left out, because no brand makes everything
        const lineBrands = categoryBrands.filter((_, i) => (i + sector.id + lineIndex) % 4)
        // Sizes of one brand and line end up next to each other in the list. The choice of similar
        // products relies on that.
        return lineBrands.flatMap(brand =>
          line.sizes.flatMap((_, sizeIndex) => createVariants(line, sizeIndex, brand, { category, subCategory, sector })),
        )
      })
    })
  })
}

/** Creates a product for each voltage. Each variant lists them all. */
function createVariants(line: ProductLine, sizeIndex: number, brand: CatalogueBrand, section: Section) {
  if (!line.isElectric) return [createProduct(line, sizeIndex, undefined, brand, section)]
  const variants = ['110V', '220V'].map(voltage => createProduct(line, sizeIndex, voltage, brand, section))
  const voltages = variants.map(({ code, voltage }) => ({ code, voltage: voltage! }))
  // All variants share one array, which also contains the variant itself. A change made through
  // one shows in the others.
  for (const variant of variants) variant.voltages = voltages
  return variants
}

export const products = assortment.flatMap((plan, i) => createProducts(plan, categories[i]!))

/** What customers buy together with a product, by what their pictures show. */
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

/**
 * Items keep their order within a group. No group is empty: a key without items is missing from
 * the map, so callers need a fallback.
 */
function groupBy<T, K>(list: T[], getKey: (item: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>()
  for (const item of list) {
    const key = getKey(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

/**
 * Both checks are needed, because a sold-out product usually still has the availability "sale".
 */
const isAvailable = ({ availability, stock }: CatalogueProduct) => availability === 'sale' && stock > 0

/** Sets the similar products, companions and substitutes. All products must exist already. */
function linkProducts() {
  const available = products.filter(isAvailable)
  const byKind = groupBy(available, product => pictureFacts.get(product.code)!.kind)
  const bySubCategory = groupBy(available, product => product.subCategory.id)
  for (const [index, product] of products.entries()) {
    const ownCodes = [product.code, ...product.voltages.map(({ code }) => code)]
    addSimilarProducts(product, index, ownCodes, bySubCategory.get(product.subCategory.id) ?? [])

    // Only discontinued products at odd positions get a substitute here, so both cases occur. One
    // that is already set stays.
    if (isAvailable(product)) addCompanions(product, index, ownCodes, byKind)
    else if (product.availability === 'discontinued' && index % 2) product.substitute ||= product.similar[0]
  }
}
linkProducts()

function addSimilarProducts(product: CatalogueProduct, index: number, ownCodes: number[], neighbours: CatalogueProduct[]) {
  // products that follow one another are sizes of one line, so this takes only every third, fifth or seventh
  const step = [7, 5, 3].find(step => neighbours.length % step) ?? 1
  // The step doesn't divide the number of neighbours, so the walk meets each at most once. With 14
  // neighbours the step is 5, and index 20 visits 6, 11, 2, 7 and so on. It ends after 12 hits or
  // one full round.
  for (let i = 0; i < neighbours.length && product.similar.length < 12; i++) {
    const { code } = neighbours[(index + i * step) % neighbours.length]!
    if (!ownCodes.includes(code)) product.similar.push(code)
  }
}

function addCompanions(
  product: CatalogueProduct,
  index: number,
  ownCodes: number[],
  productsByKind: Map<DrawingKind, CatalogueProduct[]>,
) {
  const { kind } = pictureFacts.get(product.code)!
  for (const companionKind of companions[kind] ?? ['glove', 'toolbox', 'goggles']) {
    const candidates = productsByKind.get(companionKind as DrawingKind) ?? []
    // Without candidates the index is NaN and the companion undefined, so that kind is skipped.
    // Otherwise the position spreads the choice over the candidates.
    const companion = candidates[index % candidates.length]
    if (companion && !ownCodes.includes(companion.code)) product.buyTogether.push(companion.code)
  }
}

/**
 * Holds the same objects as the list, so the changes below show in both.
 */
const byCode = new Map(products.map(product => [product.code, product]))

export const findProduct = (code: number): CatalogueProduct | undefined => byCode.get(code)

const showcase = (state: string) => findProduct(showcases[state]!.code)!
// These corrections must follow the linking, which fills the lists and may set a substitute.
// Setting the length cuts a longer list, but would leave holes in a shorter one, so the
// sub-category needs enough available products.
showcase('gone with 4 similar').similar.length = 4
showcase('gone with 5 similar').similar.length = 5
showcase('discontinued without substitute').substitute = undefined
