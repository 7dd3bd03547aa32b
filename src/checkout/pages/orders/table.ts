/*
 * Pairs the parameters of the order pages with their titles, addresses and loaders. The table can
 * be read without loading a page, because each `load` imports its module only when it is called.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type OrdersPages = {
  OrdersPage: { orderCode?: string }
  InfoShippingPage: NoParams
  AnalisyDetail: { text: 'analyseOrder' | 'analysePayment' }
}

export const ordersPages: PageTable<OrdersPages> = {
  OrdersPage: {
    title: 'Meus Pedidos',
    address: ['/pedidos/numero/:orderCode', '/pedidos'],
    load: () => import('./OrdersPage'),
  },
  InfoShippingPage: {
    title: 'Regras Retira Loja',
    address: '/pedidos/retira-loja',
    load: () => import('./InfoShippingPage'),
  },
  AnalisyDetail: {
    title: 'Pagamento em Análise - Detalhes',
    address: '/pedidos/analise',
    link: false,
    load: () => import('./AnalisyDetail'),
  },
}
