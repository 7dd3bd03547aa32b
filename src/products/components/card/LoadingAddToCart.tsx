import { ShoppingCart } from 'lucide-react'
import { useEffect, useId, useRef } from 'react'
import styles from './LoadingAddToCart.module.css'

/** As long as the animation of the styles. */
const duration = 1500

/** Confirms over the whole screen that a product is in the cart, then goes by itself. */
export function LoadingAddToCart({ onEnd }: { onEnd: () => void }) {
  const dialog = useRef<HTMLDialogElement>(null)
  const words = useId()

  useEffect(() => {
    dialog.current?.showModal()
    // closed rather than taken away: the focus goes back to where it was
    const timer = setTimeout(() => dialog.current?.close(), duration)
    return () => clearTimeout(timer)
  }, [])

  return (
    <dialog ref={dialog} className={styles.veil} aria-labelledby={words} onClose={onEnd}>
      <ShoppingCart size={50} aria-hidden />
      <p id={words}>Adicionado ao carrinho</p>
    </dialog>
  )
}
