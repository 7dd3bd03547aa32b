/*
 * Declares the product pages and dialogs twice over: as types that give each one its parameters,
 * and as tables that give each one its title, address or kind and the import that loads it. The
 * tables are typed by the parameter types, so the keys of both have to agree. The imports at the
 * top are types only and vanish at build time, while the components come in through the dynamic
 * imports, so reading a table doesn't load any page.
 */
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { BottomAddedToCartParams } from '#/products/components/product/BottomAddedToCart'
import type { CartNoticeDialogParams } from '#/products/components/product/CartNoticeDialog'
import type { VoltageDialogParams } from '#/products/components/product/VoltageDialog'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { DialogTable } from '#/routes/dialogs'
import type { NoParams, PageTable } from '#/routes/table'

export type ProductPages = {
  ProductDetailPage: {
    /** 0 if only the `pplCode` is known: the service then finds the product by that code. */
    productId: number
    /** The code of an exclusive price for one product. */
    pplCode?: string
    partner?: string
    outletExpired?: boolean
    /** The tapped card of a list. Its data is shown until the product is loaded. */
    card?: ProductCardModel
  }
  /**
   * The index has its place in the images array, which is listed as memoryOnly below, while the
   * index itself is not.
   */
  GalleryPhotoPage: { images: string[]; initialIndex: number }
  DescriptionproductPage: { product: ProductDetailModel }
  PaymentProductPage: { product: ProductDetailModel }
  /**
   * Takes the live controller instead of a copy of its data, so the page works on the same state
   * as the product's page.
   */
  ProductWarrantiesPage: { controller: ProductDetailController }
  PplPage: NoParams
  ZunoDeliveryPage: NoParams
  AvailableStoresPage: { establishmentsPickup: EstablishmentsPickupModel[] }
  BndesPage: { product: ProductDetailModel }
}

/**
 * Pages whose required parameters are listed as memoryOnly also have endsAtReload, since they
 * can't be built without those objects. ProductDetailPage does without it: its card is optional,
 * and the productId or pplCode in the address is enough to load the product again.
 */
export const productPages: PageTable<ProductPages> = {
  ProductDetailPage: {
    title: 'Produto',
    address: ['/produto/#productId', '/ppl/:pplCode'],
    load: () => import('./ProductDetailPage'),
    memoryOnly: ['card'],
    link: { productId: 0 },
  },
  GalleryPhotoPage: {
    title: 'Fotos do produto',
    address: '/produto/fotos',
    load: () => import('./GalleryPhotoPage'),
    memoryOnly: ['images'],
    endsAtReload: true,
  },
  DescriptionproductPage: {
    title: 'Descrição do produto',
    address: '/produto/descricao',
    // The lower-case p is part of the file's name and of the key, so a rename has to change the
    // type, the key and this path together.
    load: () => import('./DescriptionproductPage'),
    memoryOnly: ['product'],
    endsAtReload: true,
  },
  PaymentProductPage: {
    title: 'Formas de Pagamento',
    address: '/produto/pagamento',
    load: () => import('./PaymentProductPage'),
    memoryOnly: ['product'],
    endsAtReload: true,
  },
  ProductWarrantiesPage: {
    title: 'Garantia Estendida',
    address: '/produto/garantia',
    load: () => import('./ProductWarrantiesPage'),
    memoryOnly: ['controller'],
    endsAtReload: true,
  },
  PplPage: {
    title: 'Regras Preço Exclusivo',
    address: '/preco-exclusivo/regras',
    load: () => import('./PplPage'),
  },
  ZunoDeliveryPage: {
    title: 'Regras da Entrega Expressa',
    address: '/entrega-expressa',
    load: () => import('./ZunoDeliveryPage'),
  },
  AvailableStoresPage: {
    title: 'Lojas Disponíveis para Retirada',
    address: '/produto/lojas',
    load: () => import('./AvailableStoresPage'),
    memoryOnly: ['establishmentsPickup'],
    endsAtReload: true,
  },
  BndesPage: {
    title: 'Financiamento',
    address: '/produto/financiamento',
    load: () => import('./BndesPage'),
    memoryOnly: ['product'],
    endsAtReload: true,
  },
}

export type ProductDialogs = {
  BottomAddedToCart: BottomAddedToCartParams
  CartNoticeDialog: CartNoticeDialogParams
  VoltageDialog: VoltageDialogParams
}

/**
 * Dialogs have no address, only a kind. ProductDetailPage preloads these three by their keys.
 */
export const productDialogs: DialogTable<ProductDialogs> = {
  BottomAddedToCart: {
    kind: 'sheet',
    load: () => import('#/products/components/product/BottomAddedToCart'),
  },
  CartNoticeDialog: {
    kind: 'dialog',
    load: () => import('#/products/components/product/CartNoticeDialog'),
  },
  VoltageDialog: {
    kind: 'dialog',
    load: () => import('#/products/components/product/VoltageDialog'),
  },
}
