import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { ProductHomeModel } from '#/products/models/home/ProductHomeModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { RatingFilter } from '#/products/repository/ProductRepository'
import type { Nothing, PageTable } from '#/routes/table'

export type ProductPages = {
  ProductDetailPage: {
    productId: number
    pplCode?: string
    partner?: string
    outletExpired?: boolean
    /** What a list already knows of it: shown until the product is there. */
    card?: ProductCardModel
  }
  GalleryPhotoPage: { images: string[]; initialIndex: number }
  DescriptionproductPage: { product: ProductDetailModel }
  PaymentProductPage: { product: ProductDetailModel }
  ProductWarrantiesPage: { controller: ProductDetailController }
  PplPage: Nothing
  ZunoDeliveryPage: Nothing
  AvailableStoresPage: { establishmentsPickup: EstablishmentsPickupModel[] }
  BndesPage: { product: ProductDetailModel }
  SellerPage: { id: string }
  BusinessPage: Nothing
  BusinessDetailPage: { group: number; kit: number }
  ShowCaseSeeMorePage: { title: string; products: ProductHomeModel[] }
  MyAssessmentsPage: { productId?: number }
  SeeMoreReviewsScreen: {
    productId: number
    amountOfEvaluation: number
    totalRating: number
    reviewVideo: number
    filter: RatingFilter
    /** As far as known. */
    totalPages: number
  }
}

export const productPages: PageTable<ProductPages> = {
  ProductDetailPage: {
    title: 'Produto',
    address: ({ productId, pplCode }) => (productId ? `/produto/${productId}` : `/ppl/${encodeURIComponent(pplCode ?? '')}`),
    load: () => import('./pages/product/ProductDetailPage').then(m => m.ProductDetailPage),
    handed: ['card'],
  },
  GalleryPhotoPage: {
    title: 'Fotos do produto',
    address: () => '/produto/fotos',
    load: () => import('./pages/product/GalleryPhotoPage').then(m => m.GalleryPhotoPage),
    handed: ['images'],
    endsAtReload: true,
  },
  DescriptionproductPage: {
    title: 'Descrição do produto',
    address: () => '/produto/descricao',
    load: () => import('./pages/product/DescriptionproductPage').then(m => m.DescriptionproductPage),
    handed: ['product'],
    endsAtReload: true,
  },
  PaymentProductPage: {
    title: 'Formas de Pagamento',
    address: () => '/produto/pagamento',
    load: () => import('./pages/product/PaymentProductPage').then(m => m.PaymentProductPage),
    handed: ['product'],
    endsAtReload: true,
  },
  ProductWarrantiesPage: {
    title: 'Garantia Estendida',
    address: () => '/produto/garantia',
    load: () => import('./pages/product/ProductWarrantiesPage').then(m => m.ProductWarrantiesPage),
    handed: ['controller'],
    endsAtReload: true,
  },
  PplPage: {
    title: 'Regras Preço Exclusivo',
    address: () => '/preco-exclusivo/regras',
    load: () => import('./pages/product/PplPage').then(m => m.PplPage),
  },
  ZunoDeliveryPage: {
    title: 'Regras da Entrega Expressa',
    address: () => '/entrega-expressa',
    load: () => import('./pages/more/ZunoDeliveryPage').then(m => m.ZunoDeliveryPage),
  },
  AvailableStoresPage: {
    title: 'Lojas Disponíveis para Retirada',
    address: () => '/produto/lojas',
    load: () => import('./pages/more/AvailableStoresPage').then(m => m.AvailableStoresPage),
    handed: ['establishmentsPickup'],
    endsAtReload: true,
  },
  BndesPage: {
    title: 'Financiamento',
    address: () => '/produto/financiamento',
    load: () => import('./pages/more/BndesPage').then(m => m.BndesPage),
    handed: ['product'],
    endsAtReload: true,
  },
  SellerPage: { title: 'Loja parceira', address: ({ id }) => `/seller/${encodeURIComponent(id)}` },
  BusinessPage: { title: 'Monte seu negócio', address: () => '/monte-seu-negocio' },
  BusinessDetailPage: { title: 'Monte seu negócio', address: ({ group, kit }) => `/monte-seu-negocio/grupo/${group}/kit/${kit}` },
  ShowCaseSeeMorePage: {
    title: 'Ofertas',
    address: () => '/ofertas',
    load: () => import('./pages/home/ShowCaseSeeMorePage').then(m => m.ShowCaseSeeMorePage),
    handed: ['products'],
    endsAtReload: true,
  },
  MyAssessmentsPage: { title: 'Minhas Avaliações', address: () => '/minhas-avaliacoes' },
  SeeMoreReviewsScreen: { title: 'Avaliações', address: ({ productId }) => `/produto/${productId}/avaliacoes` },
}
