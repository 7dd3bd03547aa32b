/*
 * Loads the details of one order and shows its deliveries, actions, addresses and payment. The
 * order from the list is known at once and supplies the id, date and total, while the rest waits
 * for `OrderDetailController` to load it. Until then `AsyncContent` is given a skeleton to show.
 * The controller loads again when the customer returns to the page or to the app.
 */
import type { ReactNode } from 'react'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { buyAgain } from '#/checkout/controllers/orders/buyAgain'
import { OrderDetailController } from '#/checkout/controllers/orders/OrderDetailController'
import { useController } from '#/core/ChangeNotifier'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ButtonOutilneWidget } from '#/core/components/ButtonOutilneWidget'
import { Skeleton } from '#/core/components/Skeleton'
import { push } from '#/routes/stack'
import { useOnReturnToApp } from '#/routes/useOnReturnToApp'
import { useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { AddressLines } from '#/user/components/address/AddressLines'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import type { OrderModel } from '#/user/models/orders/OrderModel'
import { getOrderAddresses } from '#/user/models/orders/orderAddresses'
import { OrderDeliveries } from './OrderDeliveries'
import styles from './OrderDetail.module.css'
import { OrderPayment } from './OrderPayment'

export function OrderDetail({ order }: { order: OrderModel }) {
  const controller = useController(() => new OrderDetailController(order))
  // the customer may have paid the order on another page or in their bank's app
  useOnReturnToPage(controller.load)
  // Both hooks get `load` as a bare function, so it must work without being called on the
  // controller.
  useOnReturnToApp(controller.load)
  return (
    <div className={styles.detail}>
      <AsyncContent loader={controller} showsRefusal failureText="Não foi possível carregar o pedido" skeleton={loadingSkeleton}>
        {detail => (
          <>
            <OrderDeliveries order={detail} />
            <OrderActions order={order} detail={detail} />
            <Addresses detail={detail} />
            <OrderPayment payments={detail.payments} total={order.total} />
          </>
        )}
      </AsyncContent>
    </div>
  )
}

/**
 * This element doesn't depend on the order, so it is created once and shared by all order details.
 */
const loadingSkeleton = (
  <div className={styles.section} aria-busy>
    <Skeleton height={52} />
    <Skeleton height={300} />
    <Skeleton height={44} />
    <Skeleton height={160} />
    <Skeleton height={160} />
  </div>
)

/**
 * Buying again is offered for each order. The ticket button needs an existing ticket and also the
 * conditions of the help button, so it disappears whenever help isn't offered.
 */
function OrderActions({ order, detail }: { order: OrderModel; detail: OrderDetailModel }) {
  const { id, idClient, date } = order
  // Only the first delivery is looked at, even if the order has several. The code is undefined if
  // there is no delivery or it has no shipment.
  const stepCode = detail.deliveries[0]?.shipment?.stepCode
  const isPaymentRefused = stepCode === 'PNA'
  // Help needs the setting to be on and a known step, and isn't offered for a refused payment.
  // Without the check for undefined, an order with no shipment would pass as not refused.
  const isHelpOffered = Data.genericConfig.bitAutoAtendimentoOracle && stepCode !== undefined && !isPaymentRefused
  return (
    <div className={styles.actions}>
      {isHelpOffered && (
        <ButtonOutilneWidget
          height={44}
          onClick={() =>
            void push('ValidationDeliveryPage', {
              customer: scope.userController.user?.idClient ?? 0,
              clientCode: String(idClient),
              orderCode: String(id),
              orderDate: date,
            })
          }
        >
          PRECISA DE AJUDA?
        </ButtonOutilneWidget>
      )}
      {isHelpOffered && detail.hasTicket && (
        <ButtonOutilneWidget height={44} onClick={() => void push('TicketsPage', { orderNumber: String(id) })}>
          VER MEU TICKET
        </ButtonOutilneWidget>
      )}
      <ButtonOutilneWidget height={44} onClick={() => buyAgain(detail)}>
        COMPRAR NOVAMENTE
      </ButtonOutilneWidget>
    </div>
  )
}

/**
 * The second argument is true for a customer who isn't a person, and also if nobody is signed in.
 * The titles serve as keys, so they have to differ within an order.
 */
const Addresses = ({ detail }: { detail: OrderDetailModel }) =>
  getOrderAddresses(detail, !scope.userController.user?.isPerson).map(({ title, company, store, address }) => (
    <OrderSection key={title} title={title}>
      <div className={styles.address}>
        {company && (
          <p>
            {company.name}
            <br />
            {company.cnpj}
          </p>
        )}
        {store && (
          <p>
            <b>{store}</b>
          </p>
        )}
        <AddressLines address={address} hasNeighborhood />
      </div>
    </OrderSection>
  ))

/**
 * `OrderPayment` imports this section while this module imports `OrderPayment`. The circle works
 * because both use each other only while rendering, so neither may do so while the modules load.
 */
export const OrderSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className={styles.section}>
    <h2>{title}</h2>
    <div className={styles.box}>{children}</div>
  </section>
)
