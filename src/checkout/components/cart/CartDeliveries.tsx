/*
 * Lists the cart's products, plainly while the order summary has no delivery options and in one
 * section per delivery afterwards. In both cases `useItemsInBatches` decides how many products are
 * drawn so far. For the grouped view the pending changes are applied first, then `limitItems` cuts
 * the list, and only then are the deliveries numbered. `Forecast` and `Items` read what concerns
 * the whole order from the checkout themselves.
 */
import { useCheckout } from '#/appConfig/useScope'
import type { CartController } from '#/checkout/controllers/cart/CartController'
import type { DeliveriesResumeOrderModel } from '#/checkout/models/DeliveriesResumeOrderModel'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { SlideConfiguration } from '#/core/components/SlideItem'
import { useItemsInBatches } from '#/core/components/useItemsInBatches'
import { formatWorkingDays } from '#/core/functions/dates'
import styles from './CartDeliveries.module.css'
import { CartItem } from './CartItem'

/** The products of the cart, grouped by delivery once the freight is known. */
export function CartDeliveries({ controller }: { controller: CartController }) {
  const resume = useCheckout().resumeOrderModel
  // a long cart is drawn in several steps, because drawing it at once would block the page
  const visibleCount = useItemsInBatches(controller.items, 8).length
  // Covers both a missing summary and one with an empty list of options.
  if (!resume?.deliveryOptions.length)
    return (
      <>
        <h2 className="sr-only">Produtos</h2>
        <Items items={controller.items.slice(0, visibleCount)} controller={controller} />
      </>
    )
  // The grouped items come from the summary and not from `controller.items`, so pending changes
  // have to be applied to them here. This is done before the cut, so that the limit counts the
  // changed lists.
  const changedDeliveries = resume.deliveries.map(delivery => ({
    ...delivery,
    items: controller.applyPendingChanges(delivery.items),
  }))
  const deliveries = limitItems(changedDeliveries, visibleCount)
  // A single delivery takes no number. For the titles A, 'Entrega Única', B the headings are
  // Entrega 1, Entrega Única, Entrega 2. `indexOf` compares by identity, which works because
  // `filter` keeps the same objects.
  const numberedDeliveries = deliveries.filter(delivery => delivery.titleDelivery !== singleDeliveryTitle)
  return deliveries.map((delivery, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: deliveries have no id
    <section key={index} className={styles.delivery}>
      <h2 className={styles.title}>
        {delivery.titleDelivery === singleDeliveryTitle
          ? singleDeliveryTitle
          : `Entrega ${numberedDeliveries.indexOf(delivery) + 1}`}
      </h2>
      <Forecast delivery={delivery} />
      <p className={styles.paid}>Para pagamentos aprovados hoje</p>
      <Items items={delivery.items} controller={controller} />
    </section>
  ))
}

/**
 * Compared with the title in the order data as well as displayed, so changing the wording here
 * also changes which deliveries get a number.
 */
const singleDeliveryTitle = 'Entrega Única'

/** Keeps only the first `maxItems` products, counted over all deliveries. Leaves out deliveries without products. */
function limitItems(deliveries: DeliveriesResumeOrderModel[], maxItems: number) {
  // With a limit of 8 and deliveries of 5, 0 and 6 products, the result has two deliveries with 5
  // and 3 products. The input is left as it is, because shortened deliveries are copies.
  const limitedDeliveries: DeliveriesResumeOrderModel[] = []
  let remaining = maxItems
  for (const delivery of deliveries) {
    // `remaining` can't drop below 0, since a slice is never longer than it. At 0 the slices are
    // empty, so later deliveries are left out.
    const items = delivery.items.slice(0, remaining)
    if (items.length) limitedDeliveries.push({ ...delivery, items })
    remaining -= items.length
  }
  return limitedDeliveries
}

/**
 * An eligible order with a display date shows that date, and one that isn't eligible shows the
 * delivery's own forecast and date if both are there. Otherwise the order's delivery time in
 * working days is used, also for an eligible order without a display date.
 */
function Forecast({ delivery: { deliveryForecast, deliveryDate } }: { delivery: DeliveriesResumeOrderModel }) {
  const { isEligibleZunoDelivery, exibitionDate, deliveryTime = null } = useCheckout().resumeOrderModel ?? {}
  if (isEligibleZunoDelivery && exibitionDate) return <p className={styles.forecast}>{exibitionDate}</p>
  if (!isEligibleZunoDelivery && deliveryForecast && deliveryDate)
    return (
      <p className={styles.forecast}>
        {deliveryForecast} <b>{deliveryDate}</b>
      </p>
    )
  // Compares with null and not for truthiness, so a delivery time of 0 still gets a line.
  if (deliveryTime === null) return null
  return <p className={styles.forecast}>Previsão em até {formatWorkingDays(deliveryTime)}</p>
}

type ItemsProps = {
  items: ItensProductResumeOrderModel[]
  controller: CartController
}

function Items({ items, controller }: ItemsProps) {
  // The summary may be missing while the plain list is shown. The plan's count is then undefined
  // and the warranty count 0.
  const { interestFreePlan, warrantyInstallments = 0 } = useCheckout().resumeOrderModel ?? {}
  return (
    <SlideConfiguration>
      <ul className={styles.items}>
        {items.map(item => (
          <li key={item.productId}>
            <CartItem
              item={item}
              controller={controller}
              installmentCount={interestFreePlan?.count}
              warrantyInstallmentCount={warrantyInstallments}
            />
          </li>
        ))}
      </ul>
    </SlideConfiguration>
  )
}
