import { ShoppingCart } from 'lucide-react'
import { useEffect, useId, useRef } from 'react'
import styles from './LoadingAddToCart.module.css'

/** In milliseconds. The animation in the CSS file takes as long. */
const duration = 1500

/** Covers the screen to confirm that a product was added to the cart, then closes by itself. */
export function LoadingAddToCart({ onEnd }: { onEnd: () => void }) {
  const dialog = useRef<HTMLDialogElement>(null)
  const textId = useId()

  useEffect(() => {
    dialog.current?.showModal()
    // `close` returns the focus to the tapped button. If the open dialog were removed instead, the focus would get lost.
    const timer = setTimeout(() => dialog.current?.close(), duration)
    return () => clearTimeout(timer)
  }, [])

  return (
    <dialog ref={dialog} className={styles.veil} aria-labelledby={textId} onClose={onEnd}>
      <ShoppingCart size={50} aria-hidden />
      <p id={textId}>Adicionado ao carrinho</p>
    </dialog>
  )
}
