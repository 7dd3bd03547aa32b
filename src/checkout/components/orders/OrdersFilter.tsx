import { type OrderController, periods } from '#/checkout/controllers/orders/OrderController'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import type { CompanyModel } from '#/core/models/CompanyModel'

/** A person looks for orders by their age, whoever buys for companies by the company. */
export function OrdersFilter({ controller, companies }: { controller: OrderController; companies: CompanyModel[] }) {
  const { isPerson, hasOrdersInPeriod, period, setPeriodFilter, company, setCompanyFilter } = controller
  if (isPerson) {
    if (!hasOrdersInPeriod) return null
    const items = periods.map(value => ({ value, label: value }))
    return <DropdownButtonFormField label="Período" items={items} value={period} onChange={setPeriodFilter} />
  }

  if (!companies.length) return null
  const items = companies.map(each => ({ value: each.idClient, label: each.corporateName.toUpperCase() }))
  const isOne = companies.length === 1
  return (
    <DropdownButtonFormField
      label={isOne ? 'Empresa' : 'Empresas'}
      items={isOne ? items : [{ value: 0, label: 'TODAS' }, ...items]}
      value={company?.idClient ?? (isOne ? items[0]!.value : 0)}
      onChange={chosen => setCompanyFilter(companies.find(({ idClient }) => idClient === chosen))}
    />
  )
}
