/** A name that stands in addresses and answers: brand, category, sub-category, sector. */
export interface Named {
  id: number
  name: string
  slug: string
}

export interface CatalogueSector extends Named {}

export interface CatalogueSubCategory extends Named {
  /** File name of its picture, served from any size folder. */
  picture: string
  sectors: CatalogueSector[]
}

export interface CatalogueCategory extends Named {
  picture: string
  subCategories: CatalogueSubCategory[]
}

export interface CatalogueBrand extends Named {
  /** Ground and accent colour of the brand's tools and banners. */
  colour: string
  accent: string
  /** One of the store's own brands. */
  house: boolean
}

export interface CatalogueSeller extends Named {
  /** Legal name; `name` is what customers see. */
  companyName: string
  city: string
  state: string
}

export interface Installment {
  count: number
  /** One instalment. */
  value: number
  /** All instalments together. */
  total: number
  /** What the customer saves against the card price. */
  discount: number
  /** Per cent a month; 0 without interest. */
  interestRate: number
  /** Interest in one instalment, in money. */
  interest: number
  interestFree: boolean
}

export interface Warranty {
  id: number
  months: number
  description: string
  price: number
  /** One of ten instalments. */
  installmentPrice: number
}

export interface DiscountBand {
  from: number
  to: number
  /** Cash price of one unit. */
  cashPrice: number
  percent: number
}

export interface VoltageVariant {
  /** Product code of that variant. */
  code: number
  /** "110V", "220V" or "Bivolt". */
  voltage: string
}

/** A price that only the holder of its code gets. */
export interface ExclusivePrice {
  code: string
  /** Hours from the start of the sandbox until it ends; negative: it has ended. */
  hoursLeft: number
  outlet: boolean
  cashPrice: number
  /** Per cent below the site's cash price. */
  percent: number
  purchaseLimit: number
  available: number
}

export interface Rating {
  /** 0 to 5, one decimal; 0 without ratings. */
  average: number
  count: number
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
  /** ISO date. */
  date: string
  videoUrl?: string
  videoTitle?: string
  /** File name of the video's or photo's picture. */
  thumbnail?: string
  photo?: string
}

/**
 * - `sale`: has a page, may be sold out (`stock` 0);
 * - `discontinued`: has a page that says it is out of line, with or without a `substitute`;
 * - `gone`: has no page any more, only the short record of an unavailable product.
 */
export type Availability = 'sale' | 'discontinued' | 'gone'

export interface CatalogueProduct {
  code: number
  sku: number
  name: string
  slug: string
  /** The maker's model. */
  reference: string
  brand: CatalogueBrand
  category: CatalogueCategory
  subCategory: CatalogueSubCategory
  sector: CatalogueSector
  /** Technical sheet and description, HTML. Partly written by others: not to be trusted. */
  readonly description: string
  /** File names; empty for a product without a picture. */
  pictures: string[]
  /** File name of a seal laid over the gallery. */
  seal?: string

  /** Cash price, by PIX or billet. */
  cashPrice: number
  /** Price in instalments without interest. */
  price: number
  /** Former price; 0 when the product isn't reduced. */
  oldPrice: number
  /** `oldPrice` less `cashPrice`, and the same in per cent; 0 when not reduced. */
  saved: number
  discount: number
  /** Per cent that `cashPrice` lies below `price`. */
  cashDiscount: number
  /** The cash price holds for the interest-free instalments too. */
  isPma: boolean
  /** The cash price holds for a single payment by card too. */
  isCashOnCard?: boolean
  /** The longest interest-free plan. */
  installmentCount: number
  installmentValue: number
  readonly installments: Installment[]
  discountBands: DiscountBand[]
  exclusivePrice?: ExclusivePrice

  availability: Availability
  substitute?: number
  stock: number
  /** Most units one customer may buy. */
  saleLimit: number

  /** "110V", "220V", "Bivolt" or none. */
  voltage?: string
  /** Every voltage of the product, itself included; empty when there is only one. */
  voltages: VoltageVariant[]
  warranties: Warranty[]
  /** Loyalty points for one unit bought at the cash price. */
  points: number

  freeShipping: 'none' | 'national' | 'regional'
  /** "FRETE GRÁTIS - SUL E SUDESTE"; empty without free shipping. */
  freeShippingText: string
  expressDelivery: boolean
  /** Kilograms, packed. */
  weight: number
  eligibleBndes: boolean
  /** Absent: the store itself sells it. */
  seller?: CatalogueSeller

  /** Codes of companions offered with it, and of like products of its sub-category. */
  buyTogether: number[]
  similar: number[]
  rating: Rating
  /** Units sold so far; orders "best sellers". */
  sold: number
  /** ISO date it was first sold; orders "new arrivals". */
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
  /** Path on the image host. */
  image: string
  /** Path on the store's web site ("/produto/123"), or "" for none. */
  link: string
}

/** The groups of home banners, under the names of the banner service. */
export type BannerGroup = 'side-banner' | 'thematic' | 'categories' | 'segments' | 'find-in-store' | 'brand-banners'

export interface Showcase {
  code: number
  explanation: string
}
