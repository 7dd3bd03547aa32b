/*
 * Gives the three order pages their parameters, titles and addresses.
 */
import type { Nothing, PageTable } from '#/routes/table'

export type OrdersPages = {
  /**
   * Optional because the page has two addresses: '/pedidos/numero/123' carries the code '123',
   * while '/pedidos' carries none.
   */
  OrdersPage: { orderCode?: string }
  InfoShippingPage: Nothing
  AnalisyDetail: { text: 'analyseOrder' | 'analysePayment' }
}

export const ordersPages: PageTable<OrdersPages> = {
  OrdersPage: { title: 'Meus Pedidos', address: ['/pedidos/numero/:orderCode', '/pedidos'] },
  InfoShippingPage: { title: 'Regras Retira Loja', address: '/pedidos/retira-loja' },
  AnalisyDetail: { title: 'Pagamento em Análise - Detalhes', address: '/pedidos/analise', link: false },
}
