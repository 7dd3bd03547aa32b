/*
 * Renders a collapsible notice, or nothing while the checkout's `showWarningZuno` is false.
 * Collapsed, it only announces that there is an alert. A tap flips the local state and reveals the
 * reason together with a second button that pushes the rules page.
 */
import { ArrowRight, ChevronDown, Info, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useCheckout } from '#/appConfig/useScope'
import { push } from '#/routes/stack'
import styles from './WarningZunoCart.module.css'

/** Tells why express delivery is off: the cart needs several deliveries, or only some of its products can come by express. */
export function WarningZunoCart() {
  const [isExpanded, setExpanded] = useState(false)
  const { showWarningZuno, hasProductWithZuno, hasProductWithoutZuno } = useCheckout()
  // Both hooks have to run before this early return, because React needs the same hooks in the
  // same order on every render.
  if (!showWarningZuno) return null
  // The first text needs both kinds of product in the cart. Other combinations, for example only
  // express products, fall through to the text about a split delivery.
  const reason =
    hasProductWithZuno && hasProductWithoutZuno
      ? 'alguns produtos em seu carrinho não são elegíveis para a Entrega Expressa.'
      : 'ocorreu uma quebra de entrega em seu carrinho.'
  return (
    <aside className={styles.notice}>
      <button type="button" className={styles.text} aria-expanded={isExpanded} onClick={() => setExpanded(!isExpanded)}>
        <TriangleAlert size={16} aria-hidden />
        <span>
          {isExpanded ? (
            <>
              A <b>Entrega Expressa</b> foi desativada pois {reason}
            </>
          ) : (
            'Você tem um alerta à respeito do seu carrinho'
          )}
        </span>
        <ChevronDown size={20} aria-hidden />
      </button>
      {isExpanded && (
        <button type="button" className={styles.link} onClick={() => void push('ZunoDeliveryPage')}>
          <Info size={16} aria-hidden />
          Confira as regras
          <ArrowRight size={16} aria-hidden />
        </button>
      )}
    </aside>
  )
}
