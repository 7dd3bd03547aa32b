/*
 * Registers the list of companies and the form, both imported on demand. All their parameters are
 * optional, so either page can be opened with none.
 */
import type { PageTable } from '#/routes/table'

export type CompanyPages = {
  CompanyPage: { isSelection?: boolean; fromHome?: boolean }
  NewCompanyPage: {
    isDeliveryFlow?: boolean
    isFirstCompany?: boolean
    isEdit?: boolean
    /**
     * The form reads this only if `isEdit` is set.
     */
    companyId?: number
    fromCompanyList?: boolean
  }
}

export const companyPages: PageTable<CompanyPages> = {
  CompanyPage: { title: 'Minhas Empresas', address: '/empresas', load: () => import('./CompanyPage') },
  NewCompanyPage: {
    title: 'Nova Empresa',
    address: '/empresas/nova',
    load: () => import('./NewCompanyPage'),
    endsAtSignOut: true,
  },
}
