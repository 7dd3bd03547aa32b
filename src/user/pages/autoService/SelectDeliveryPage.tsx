import { push } from '#/routes/stack'
import { AutoServiceResultsNotFound } from '#/user/components/autoService/AutoServiceResultsNotFound'
import { DeliveryList } from '#/user/components/autoService/DeliveryList'
import { ServicePage } from '#/user/components/autoService/ServicePage'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import type { AutoServicePages } from './table'

export function SelectDeliveryPage({ controller, request, deliveries }: AutoServicePages['SelectDeliveryPage']) {
  function openDeliveryProducts(delivery: OrderDeliveryModel) {
    // leave out the items, because the ticket would get all of them if the customer chooses no products on a later page
    const deliveryWithoutItems = { ...delivery, items: [] }
    // in a request, `delivery` is only the id, and `dataNF` the delivery itself
    const requestWithDelivery = { ...request, delivery: delivery.id, dataNF: deliveryWithoutItems }
    void push('ProductsDeliveryPage', { controller, request: requestWithDelivery, products: delivery.items })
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
