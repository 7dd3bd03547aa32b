import { push } from '#/routes/stack'
import { AutoServiceResultsNotFound } from '#/user/components/autoService/AutoServiceResultsNotFound'
import { DeliveryList } from '#/user/components/autoService/DeliveryList'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import type { AutoServicePages } from './table'

export function SelectDeliveryPage({ controller, request, deliveries }: AutoServicePages['SelectDeliveryPage']) {
  function openDeliveryProducts(delivery: OrderDeliveryModel) {
    // if the customer chooses no products on a later page, the ticket gets those of `dataNF`: here, none
    const dataNF = { ...delivery, items: [] }
    const products = delivery.items
    void push('ProductsDeliveryPage', { controller, request: { ...request, delivery: delivery.id, dataNF }, products })
  }

  return (
    <ServicePage controller={controller}>
      <main className="cards">
        {deliveries.length ? (
          <DeliveryList deliveries={deliveries} onTap={openDeliveryProducts} />
        ) : (
          <AutoServiceResultsNotFound message="Nenhuma entrega foi encontrada." />
        )}
      </main>
    </ServicePage>
  )
}
