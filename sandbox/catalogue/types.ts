/** What brands, sellers, categories, sub-categories and sectors have in common. */
export interface Named {
  id: number
  name: string
  /** The name as it stands in web addresses, such as "jardim-e-limpeza". */
  slug: string
}

export interface CatalogueSector extends Named {}

export interface CatalogueSubCategory extends Named {
  /** The file name of its picture. Any folder may stand before it. */
  picture: string
  sectors: CatalogueSector[]
}

export interface CatalogueCategory extends Named {
  picture: string
  subCategories: CatalogueSubCategory[]
}

export interface CatalogueBrand extends Named {
  /** The main colour and the accent colour of the brand's tools and banners. */
  colour: string
  accent: string
  /** True for the store's own brands. */
  house: boolean
}

export interface CatalogueSeller extends Named {
  /** The legal name. Customers see `name`. */
  companyName: string
  city: string
  state: string
}

/** A plan to pay in one or more instalments. */
export interface Installment {
  count: number
  /** The amount of each instalment. */
  value: number
  /** The sum of all instalments. */
  total: number
  /** How much less the customer pays than with the other plans. */
  discount: number
  /** Per cent a month. 0 without interest. */
  interestRate: number
  /** The interest in each instalment, in reais. */
  interest: number
  interestFree: boolean
}

export interface Warranty {
  id: number
  months: number
  description: string
  price: number
  /** The amount of each instalment, if it is paid in as many as the product. */
  installmentPrice: number
}

/** A discount for customers who buy between `from` and `to` units. */
export interface DiscountBand {
  from: number
  to: number
  /** The cash price of one unit. */
  cashPrice: number
  percent: number
}

export interface VoltageVariant {
  /** The product code of the variant with this voltage. */
  code: number
  /** "110V", "220V" or "Bivolt". */
  voltage: string
}

/** A lower price that only customers with its code get. */
export interface ExclusivePrice {
  code: string
  /** Hours between the start of the stand-ins and the end of the price. Negative if it had ended before. */
  hoursLeft: number
  outlet: boolean
  cashPrice: number
  /** The discount on the normal cash price, in per cent. */
  percent: number
  purchaseLimit: number
  available: number
}

export interface Rating {
  /** 1 to 5 stars with one decimal. 0 without ratings. */
  average: number
  count: number
  /** How many reviews have a video. */
  withVideo: number
}

export interface Review {
  id: number
  productCode: number
  title: string
  text: string
  stars: number
  author: string
  city: string
  state: string
  /** For example "2026-06-28T00:00:00.000Z". */
  date: string
  videoUrl?: string
  videoTitle?: string
  /** The file names of the video's preview picture and of the customer's photo. */
  thumbnail?: string
  photo?: string
}

/**
 * - `sale`: the product has a page. It may be sold out (`stock` is 0).
 * - `discontinued`: its page says that it is no longer made, and may name a `substitute`.
 * - `gone`: it has no page any more. The service returns only a short record with its name and pictures.
 */
export type Availability = 'sale' | 'discontinued' | 'gone'

export interface CatalogueProduct {
  code: number
  sku: number
  name: string
  slug: string
  /** The manufacturer's name of the model. */
  reference: string
  brand: CatalogueBrand
  category: CatalogueCategory
  subCategory: CatalogueSubCategory
  sector: CatalogueSector
  /** The description and the technical data as HTML. The app must remove scripts, because sellers write parts of it. */
  readonly description: string
  /** File names. Empty for a product without a picture. */
  pictures: string[]
  /** The file name of a seal that lies on the pictures. */
  seal?: string

  /** The price for payments by PIX or billet. */
  cashPrice: number
  /** The price in instalments without interest. */
  price: number
  /** The price before a reduction. 0 if the product isn't reduced. */
  oldPrice: number
  /** The difference between `oldPrice` and `cashPrice`, in reais and in per cent. 0 if the product isn't reduced. */
  saved: number
  discount: number
  /** The difference between `price` and `cashPrice`, in per cent. */
  cashDiscount: number
  /** True if instalments without interest cost no more than the cash price. */
  isPma: boolean
  /** True if a single payment by card costs no more than the cash price. */
  isCashOnCard?: boolean
  /** The largest number of instalments without interest, and the amount of each. */
  installmentCount: number
  installmentValue: number
  readonly installments: Installment[]
  discountBands: DiscountBand[]
  exclusivePrice?: ExclusivePrice

  availability: Availability
  substitute?: number
  stock: number
  /** How many units a customer may buy. */
  saleLimit: number

  /** "110V", "220V" or "Bivolt". Undefined for products without one, such as a hammer. */
  voltage?: string
  /** All voltages of the product, including its own. Empty if there is only one. */
  voltages: VoltageVariant[]
  warranties: Warranty[]
  /** The loyalty points that a customer gets for one unit. */
  points: number

  freeShipping: 'none' | 'national' | 'regional'
  /** For example "FRETE GRÁTIS - SUL E SUDESTE". Empty without free shipping. */
  freeShippingText: string
  expressDelivery: boolean
  /** True if its parts may arrive on different days. */
  isKit?: boolean
  /** Kilograms with its package. */
  weight: number
  /** True if the development bank BNDES can finance it. */
  eligibleBndes: boolean
  /** Undefined if the store itself sells it. */
  seller?: CatalogueSeller

  /** The codes of products that customers often buy with it. */
  buyTogether: number[]
  /** The codes of similar products of its sub-category. */
  similar: number[]
  rating: Rating
  /** How many units were sold. The best-sellers are sorted by it. */
  sold: number
  /** The day when it was first sold, yyyy-MM-dd. The new arrivals are sorted by it. */
  launched: string
}

export interface Page<T> {
  items: T[]
  total: number
  totalPages: number
}

export interface ReviewQuery {
  /** The first page is 1. */
  page?: number
  size?: number
  onlyWithVideo?: boolean
}

export interface CatalogueBanner {
  title: string
  /** Its path on the image host. */
  image: string
  /** A path of the store's site, such as "/produto/123". Empty if the banner has no link. */
  link: string
}

/** The groups of the home's banners, with their names at the banner service. */
export type BannerGroup = 'side-banner' | 'thematic' | 'categories' | 'segments' | 'find-in-store' | 'brand-banners'

export interface Showcase {
  code: number
  explanation: string
}
