/*
 * Builds product cards from two differently shaped records. `fromJson` picks the reader by the
 * kind of page, and both readers hand their fields to `ProductCardModel.create`, which fills the
 * gaps from `blank` and adds getters that compute from the card's current fields. Express delivery
 * also depends on the shared `Data.genericConfig`, which is read while the card is built, so a
 * later change doesn't reach existing cards.
 */
import { Data } from '#/appConfig/Data'
import type { From } from '#/core/models/From'
import { type MixpanelProduct, toMixpanelProduct } from '#/core/models/mixpanelProduct'
import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { isRecord, read } from '#/core/models/read'
import { SpecModel } from '#/core/models/SpecModel'
import { Environment } from '#/core/settings'

export type ProductCardModel = ReturnType<typeof ProductCardModel.create>

/**
 * These defaults also define the type of a card's fields. The casts widen those that start as null
 * or undefined, which could otherwise hold nothing else.
 */
const blank = {
  /** 0 if the service sent no code. Such a product can't be opened or bought. */
  code: 0,
  name: '',
  image: '',
  billetPrice: 0,
  preco: 0,
  installmentPaymentValue: 0,
  installmentPaymentQuantity: null as number | null,
  installmentValue: 0,
  inStock: false,
  bitFreteGratis: false,
  freteGratis: null as string | null,
  idSku: null as string | null,
  specs: undefined as SpecModel | undefined,
  expressDelivery: false,
  categoryDescript: '',
  subcategoryName: '',
  sectorName: '',
  nameManufacturer: '',
  seller: 'KVO',
  /** The discount in per cent; empty if there is none. */
  discount: '',
  oldPrice: '',
  isPma: false,
}

export const ProductCardModel = {
  // A field passed as undefined still replaces its default, because the spread copies it.
  // Spreading a finished card into another object turns its getters into fixed values.
  create(fields: Partial<typeof blank>) {
    return {
      ...blank,
      ...fields,
      // `Number` gives NaN for a text such as "199,90", and `|| 0` turns that into 0.
      get oldPriceNumber(): number {
        return this.discount ? Number(this.oldPrice) || 0 : 0
      },
      /** The region in a text such as "FRETE GRÁTIS - Sudeste". Empty if the text names no region. */
      get freeShippingRegion(): string {
        // The cut is right after the hyphen, so the region keeps its leading space: " Sudeste".
        return this.freteGratis?.split('FRETE GRÁTIS -')[1] ?? ''
      },
      get mixpanelObject(): MixpanelProduct {
        return toMixpanelProduct({
          code: this.code,
          name: this.name,
          brand: this.nameManufacturer,
          category: this.categoryDescript,
          subCategory: this.subcategoryName,
          cashPrice: this.billetPrice,
          termPrice: '', // stays empty in a list of search results; `openProductFromCard` fills it
          sku: this.idSku,
          seller: this.seller,
          sector: this.sectorName,
        })
      },
    }
  },

  // 'search', 'seller' and 'seeMore' share one reader, which still needs `from` because only
  // 'search' cards get `specs`.
  fromJson: (json: unknown, from: From) =>
    from === 'subcategory' || from === 'sector' ? readStoreProduct(json) : readSearchProduct(json, from),
}

/**
 * Sets no `seller`, so the card keeps the one from `blank`. Without a `billetPrice`, 10
 * instalments of 29.9 make a price of 299.
 */
function readStoreProduct(json: unknown) {
  const { integer, decimal, text, code, flag } = read(json)
  // If there is no file name, `image` stays empty too, rather than becoming an address without a
  // picture.
  const picture = text('foto1')
  // some products have no price for a payment at once (`billetPrice`): they cost the sum of their instalments
  const price = decimal('billetPrice') || integer('installmentPaymentQuantity') * decimal('installmentPaymentValue')
  return ProductCardModel.create({
    code: integer('codProduto'),
    name: text('produto'),
    image: picture && `${Environment.imageHost}/256/${picture}`,
    billetPrice: price,
    preco: price,
    installmentPaymentValue: decimal('installmentPaymentValue'),
    installmentPaymentQuantity: integer('installmentPaymentQuantity', null),
    inStock: decimal('estoque') >= 1,
    bitFreteGratis: flag('bitFreteGratis'),
    freteGratis: text('freteGratis', null),
    idSku: code('idSku') || null,
    expressDelivery: flag('entregaZuno') && Data.genericConfig.habilitaEntregaZuno,
    categoryDescript: text('categoryDescript'),
    subcategoryName: text('subcategoria'),
    sectorName: text('nomeSetor'),
    nameManufacturer: text('nameManufacturer'),
    discount: code('descontoPromocao'),
    oldPrice: code('oldPrice') || code('precode'),
  })
}

function readSearchProduct(json: unknown, from: From) {
  const { integer, decimal, text, list, object } = read(json)
  const price = decimal('price')
  const oldPrice = decimal('oldPrice')
  // The position decides the meaning: category, subcategory, then sector. Levels that are missing
  // stay empty.
  const [category = '', subcategory = '', sector = ''] = list('categories', entry => read(entry).text('name'))
  // Only the first SKU counts, and of its sellers only the first one reaches the card.
  const [sku] = list('skus', entry => ({
    id: read(entry).code('sku'),
    sellers: read(entry).list('sellers', seller => read(seller).text('name')),
  }))
  // The empty reader stands in for a missing record, so that the fields below get their defaults
  // instead of throwing.
  const details = object('details', createFirstValueReader) ?? read({})
  const installment = object('installment', read) ?? read({})
  // A price of 90 and an old price of 100 give the discount "10". An old price of 0 is never above
  // the price, so the division by it doesn't happen.
  return ProductCardModel.create({
    code: integer('id'),
    name: text('name'),
    image: toHttpsPictureUrl(object('images', images => read(images).text('256') || read(images).text('default')) ?? ''),
    billetPrice: price,
    preco: price,
    installmentPaymentValue: installment.decimal('price'),
    installmentPaymentQuantity: installment.integer('count', null),
    inStock: text('status') === 'AVAILABLE',
    bitFreteGratis: details.flag('bitFreteGratis'),
    idSku: sku?.id || null,
    specs: from === 'search' ? object('specs', SpecModel.fromJson) : undefined,
    expressDelivery: details.flag('entregaZuno') && Data.genericConfig.habilitaEntregaZuno,
    categoryDescript: category,
    subcategoryName: subcategory,
    sectorName: sector,
    nameManufacturer: text('brand'),
    seller: sku?.sellers[0] || blank.seller,
    discount: oldPrice > price ? String(Math.round(100 - (price / oldPrice) * 100)) : '',
    oldPrice: oldPrice ? String(oldPrice) : '',
  })
}

/** Reads a record in which some values are lists. `{ bitFreteGratis: [true] }` is read like `{ bitFreteGratis: true }`. */
function createFirstValueReader(json: unknown) {
  // Anything but a record is read as an empty one. An empty list becomes undefined, as if the
  // field had no value.
  const fields = Object.entries(isRecord(json) ? json : {})
  const firstValues = fields.map(([key, value]) => [key, Array.isArray(value) ? value[0] : value])
  return read(Object.fromEntries(firstValues))
}
