import { useCheckout } from '#/appConfig/useScope'
import type { CartController } from '#/checkout/controllers/cart/CartController'
import type { DeliveriesResumeOrderModel } from '#/checkout/models/DeliveriesResumeOrderModel'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { SlideConfiguration } from '#/core/components/SlideItem'
import { useFewAtATime } from '#/core/components/useFewAtATime'
import styles from './CartDeliveries.module.css'
import { CartItem } from './CartItem'

/** The products by the delivery that brings them, once the freight is known. */
export function CartDeliveries({ controller }: { controller: CartController }) {
  const resume = useCheckout().resumeOrderModel
  let room = useFewAtATime(controller.items, 8).length
  if (!resume?.deliveryOptions.length)
    return (
      <>
        <h2 className="sr-only">Produtos</h2>
        <Items items={controller.items.slice(0, room)} controller={controller} />
      </>
    )
  const deliveries = resume.deliveries
    .map(delivery => {
      const items = controller.withRequestedChanges(delivery.items).slice(0, room)
      room -= items.length
      return { ...delivery, items }
    })
    .filter(delivery => delivery.items.length)
  const split = deliveries.filter(delivery => delivery.titleDelivery !== singleDeliveryTitle)
  return deliveries.map((delivery, place) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: deliveries have no other name than their place
    <section key={place} className={styles.delivery}>
      <h2 className={styles.title}>
        {delivery.titleDelivery === singleDeliveryTitle ? singleDeliveryTitle : `Entrega ${split.indexOf(delivery) + 1}`}
      </h2>
      <Forecast delivery={delivery} />
      <p className={styles.paid}>Para pagamentos aprovados hoje</p>
      <Items items={delivery.items} controller={controller} />
    </section>
  ))
}

const singleDeliveryTitle = 'Entrega Única'

function Forecast({ delivery: { deliveryForecast, deliveryDate } }: { delivery: DeliveriesResumeOrderModel }) {
  const { resumeOrderModel: resume } = useCheckout()
  const ofExpress = resume?.isEligibleZunoDelivery && resume.exibitionDate
  if (ofExpress) return <p className={styles.forecast}>{ofExpress}</p>
  if (!resume?.isEligibleZunoDelivery && deliveryForecast && deliveryDate)
    return (
      <p className={styles.forecast}>
        {deliveryForecast} <b>{deliveryDate}</b>
      </p>
    )
  const deliveryTime = resume?.deliveryTime ?? null
  if (deliveryTime === null) return null
  return (
    <p className={styles.forecast}>
      Previsão em até {deliveryTime} {deliveryTime <= 1 ? 'dia útil' : 'dias úteis'}
    </p>
  )
}

type ItemsProps = {
  items: ItensProductResumeOrderModel[]
  controller: CartController
}

function Items({ items, controller }: ItemsProps) {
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
