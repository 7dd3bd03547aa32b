/*
 * Fills a `DeliveryWay` with the express title, the note about payments approved today, the
 * forecast from `message` and the timer. Its link, labelled by `rules`, pushes the page with the
 * express rules.
 */
import { Truck } from 'lucide-react'
import type { ComponentProps } from 'react'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { TimerZuno } from '#/core/components/TimerZuno'
import type { ShippingMessage } from '#/core/models/ShippingMessage'
import { push } from '#/routes/stack'
import { DeliveryWay, Good } from './DeliveryWay'

/**
 * Includes the props of `TimerZuno`, which are collected in `timer` and spread onto it, so callers
 * set the timer directly through this component.
 */
type Props = ComponentProps<typeof TimerZuno> & {
  price: number | null
  message: ShippingMessage
  /** Of the way to the rules. */
  rules: string
}

/** The express delivery, with the time that is left for it. */
export const ExpressWay = ({ price, message, rules, ...timer }: Props) => (
  <DeliveryWay
    title={
      <>
        Entrega <ZunoMark height={16} />
      </>
    }
    price={price}
    note="Válido para pagamentos aprovados hoje"
    icon={Truck}
    more={{ label: rules, open: () => push('ZunoDeliveryPage') }}
  >
    <Good>
      {message.deliveryForecast} {message.deliveryDate}
    </Good>
    <TimerZuno {...timer} />
  </DeliveryWay>
)
