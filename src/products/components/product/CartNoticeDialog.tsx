import { ShoppingCart } from 'lucide-react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { DialogContent } from '#/core/components/DialogContent'
import type { DialogProps } from '#/routes/dialogs'
import { push } from '#/routes/stack'

export type CartNoticeDialogParams = { text: string }

/** Tells the customer that not everything could be added to the cart. Its button opens the cart. */
export function CartNoticeDialog({ text, close }: DialogProps<CartNoticeDialogParams>) {
  function closeAndOpenCart() {
    close()
    void push('CartPage')
  }

  return (
    <DialogContent icon={<ShoppingCart size={40} />} title={text}>
      <ButtonBackgroundColorWidget height={50} tone="purchase" onClick={closeAndOpenCart}>
        Ok
      </ButtonBackgroundColorWidget>
    </DialogContent>
  )
}
