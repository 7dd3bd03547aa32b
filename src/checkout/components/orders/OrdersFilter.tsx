/*
 * Chooses one of two dropdowns, or none, from the controller's state, and hands the choice back to
 * the controller. The component keeps no state of its own, so the shown value changes only when
 * the controller's does.
 */
import { type OrderController, periods } from '#/checkout/controllers/orders/OrderController'
import { DropdownButtonFormField } from '#/core/components/DropdownButtonFormField'
import type { CompanyModel } from '#/core/models/CompanyModel'

/** The filter of the order list: by period for a person, by company for a customer who buys for companies. */
export function OrdersFilter({ controller, companies }: { controller: OrderController; companies: CompanyModel[] }) {
  const { isPerson, hasOrdersInPeriod, period, setPeriodFilter, company, setCompanyFilter } = controller
  if (isPerson) {
    if (!hasOrdersInPeriod) return null
    const items = periods.map(value => ({ value, label: value }))
    return <DropdownButtonFormField label="Período" items={items} value={period} onChange={setPeriodFilter} />
  }

  if (!companies.length) return null
  const companyItems = companies.map(({ idClient, corporateName }) => ({ value: idClient, label: corporateName.toUpperCase() }))
  const hasOneCompany = companies.length === 1
  // The value 0 stands for all companies: ids 7 and 9 give the values 0, 7 and 9. No company is
  // found for 0, so `setCompanyFilter` gets undefined. A single company needs no such entry, and
  // is then the shown value.
  const items = hasOneCompany ? companyItems : [{ value: 0, label: 'TODAS' }, ...companyItems]
  return (
    <DropdownButtonFormField
      label={hasOneCompany ? 'Empresa' : 'Empresas'}
      items={items}
      value={company?.idClient ?? items[0]!.value}
      onChange={chosenId => setCompanyFilter(companies.find(({ idClient }) => idClient === chosenId))}
    />
  )
}
