import { ShoppingCart } from 'lucide-react'
import { useEffect, useRef } from 'react'
import styles from './LoadingAddToCart.module.css'

/** As long as the animation of the styles. */
const duration = 1500

/** Confirms over the whole screen that a product is in the cart, then goes by itself. */
export function LoadingAddToCart({ onEnd }: { onEnd: () => void }) {
  const dialog = useRef<HTMLDialogElement>(null)

  useEffect(() => {
    dialog.current?.showModal()
    // closed rather than taken away: the focus goes back to where it was
    const timer = setTimeout(() => dialog.current?.close(), duration)
    return () => clearTimeout(timer)
  }, [])

  return (
    <dialog ref={dialog} className={styles.veil} onClose={onEnd}>
      <ShoppingCart size={50} aria-hidden />
      <p role="status">Adicionado ao carrinho</p>
    </dialog>
  )
}
