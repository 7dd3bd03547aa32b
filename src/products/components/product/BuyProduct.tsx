import { useEffect, useEffectEvent, useRef } from 'react'
import { KudoraMark } from '#/core/components/icons/KudoraMark'
import { formatPoints } from '#/core/utils/money'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { push } from '#/routes/stack'
import { Block } from './Block'
import { BuyButton } from './BuyButton'
import styles from './BuyProduct.module.css'
import { QuantityStepper } from './QuantityStepper'

type Props = {
  controller: ProductDetailController
  /** Called when the button "Comprar" scrolls into view or out of it. The page then hides or shows its bottom bar. */
  onButtonVisibility: (isVisible: boolean) => void
}

/** The page's top and bottom bars cover these margins, so a button that is behind them doesn't count as visible. */
const visibleAreaMargin = '-56px 0px -150px'

export function BuyProduct({ controller, onButtonVisibility }: Props) {
  const { quantity, points } = controller
  const button = useRef<HTMLDivElement>(null)
  const reportVisibility = useEffectEvent(onButtonVisibility)

  useEffect(() => {
    const page = button.current!.closest('[data-page]')
    const observer = new IntersectionObserver(entries => reportVisibility(entries.at(-1)!.isIntersecting), {
      root: page,
      rootMargin: visibleAreaMargin,
      threshold: 1,
    })
    observer.observe(button.current!)
    return () => {
      observer.disconnect()
      reportVisibility(false)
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
            Ganhe <b>{formatPoints(points)}</b> Kudora.
          </span>
        </button>
      )}
    </Block>
  )
}
