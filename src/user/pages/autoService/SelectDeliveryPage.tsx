import { push } from '#/routes/stack'
import { AutoServiceResultsNotFound } from '#/user/components/autoService/AutoServiceResultsNotFound'
import { DeliveryList } from '#/user/components/autoService/DeliveryList'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import type { AutoServicePages } from './table'

export function SelectDeliveryPage({ controller, request, deliveries }: AutoServicePages['SelectDeliveryPage']) {
  function openDeliveryProducts(delivery: OrderDeliveryModel) {
    // `items: []`, because `createTicket` sends the products in `dataNF` if the customer chooses none on a later page
    const chosen = { ...request, delivery: delivery.id, dataNF: { ...delivery, items: [] } }
    void push('ProductsDeliveryPage', { controller, request: chosen, products: delivery.items })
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
