/*
 * Presents express delivery by filling `DeliveryMethodInfo` with the express title, the payment
 * note, the forecast and a countdown. The link with `rulesLabel` pushes the rules page.
 */
import { Truck } from 'lucide-react'
import type { ComponentProps } from 'react'
import { ZunoMark } from '#/core/components/icons/ZunoMark'
import { TimerZuno } from '#/core/components/TimerZuno'
import type { ShippingMessage } from '#/core/models/ShippingMessage'
import { push } from '#/routes/stack'
import { DeliveryMethodInfo, Highlight } from './DeliveryMethodInfo'

/**
 * Takes over the props of `TimerZuno`. Whatever isn't named in the component's parameters is
 * passed on to the timer.
 */
type Props = ComponentProps<typeof TimerZuno> & {
  /**
   * Null hides the price, while 0 reads as "Frete Grátis".
   */
  price: number | null
  message: ShippingMessage
  rulesLabel: string
}

export const ExpressDeliveryInfo = ({ price, message, rulesLabel, ...timer }: Props) => (
  <DeliveryMethodInfo
    title={
      <>
        Entrega <ZunoMark height={16} />
      </>
    }
    price={price}
    note="Válido para pagamentos aprovados hoje"
    icon={Truck}
    infoLink={{ label: rulesLabel, open: () => push('ZunoDeliveryPage') }}
  >
    <Highlight>
      {message.deliveryForecast} {message.deliveryDate}
    </Highlight>
    <TimerZuno {...timer} />
  </DeliveryMethodInfo>
)
