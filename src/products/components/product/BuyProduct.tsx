import { useEffect, useEffectEvent, useRef } from 'react'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { formatPoints as grouped } from '#/core/utils/money'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { push } from '#/routes/stack'
import { Block } from './Block'
import { BuyButton } from './BuyButton'
import styles from './BuyProduct.module.css'
import { QuantityStepper } from './QuantityStepper'

type Props = {
  controller: ProductDetailController
  /** Told whether "Comprar" is in sight: the bar at the foot need not repeat it then. */
  onButtonVisibility: (isInSight: boolean) => void
}

/** What the bars of the page cover. */
const coveredMargin = '-56px 0px -150px'

export function BuyProduct({ controller, onButtonVisibility }: Props) {
  const { quantity, points } = controller
  const button = useRef<HTMLDivElement>(null)
  const tell = useEffectEvent(onButtonVisibility)

  useEffect(() => {
    const root = button.current!.closest('[data-page]')
    const observer = new IntersectionObserver(entries => tell(entries.at(-1)!.isIntersecting), {
      root,
      rootMargin: coveredMargin,
      threshold: 1,
    })
    observer.observe(button.current!)
    return () => {
      observer.disconnect()
      tell(false)
    }
  }, [])

  return (
    <Block className={styles.buy}>
      <div className={styles.quantity}>
        <QuantityStepper controller={controller} />
        <p>
          Quantidade:{' '}
          <b>
            {quantity} {quantity < 2 ? 'unidade' : 'unidades'}
          </b>
        </p>
      </div>
      <div ref={button}>
        <BuyButton controller={controller} />
      </div>
      {points > 0 && (
        <button type="button" className={styles.points} onClick={() => void push('KudoraRegulation')}>
          <KudoraMark size={18} />
          <span>
            Ganhe <b>{grouped(points)}</b> Kudora.
          </span>
        </button>
      )}
    </Block>
  )
}
