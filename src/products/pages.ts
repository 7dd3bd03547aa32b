import type { PageTable } from '#/routes/table'

export type ProductPages = {
  ProductDetailPage: { productId: number; pplCode?: string; partner?: string; outletExpired?: boolean }
  SellerPage: { id: string }
  BusinessDetailPage: { group: number; kit: number }
  ShowCaseSeeMorePage: { title: string }
  SeeMoreReviewsScreen: { productId: number }
}

export const productPages: PageTable<ProductPages> = {
  ProductDetailPage: {
    title: 'Produto',
    address: ({ productId, pplCode }) => (productId ? `/produto/${productId}` : `/ppl/${encodeURIComponent(pplCode ?? '')}`),
  },
  SellerPage: { title: 'Loja parceira', address: ({ id }) => `/seller/${encodeURIComponent(id)}` },
  BusinessDetailPage: { title: 'Monte seu negócio', address: ({ group, kit }) => `/monte-seu-negocio/grupo/${group}/kit/${kit}` },
  ShowCaseSeeMorePage: { title: 'Ofertas', address: () => '/ofertas' },
  SeeMoreReviewsScreen: { title: 'Avaliações', address: ({ productId }) => `/produto/${productId}/avaliacoes` },
}
