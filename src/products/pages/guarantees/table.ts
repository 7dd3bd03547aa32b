import type { Nothing, PageTable } from '#/routes/table'

export type GuaranteesPages = {
  MyGuaranteesPage: Nothing
  GuaranteesDetailPage: { orderCode: string; orderDate: string }
  GuaranteeInformationsPage: Nothing
}

export const guaranteesPages: PageTable<GuaranteesPages> = {
  MyGuaranteesPage: { title: 'Minhas Garantias', address: '/garantias' },
  GuaranteesDetailPage: { title: 'Minhas Garantias', address: '/garantias/pedido', link: false },
  GuaranteeInformationsPage: { title: 'Garantia Estendida', address: '/garantias/informacoes' },
}
