/*
 * Saves the cart's products as favourites, loading the code for it only on the first click.
 */
import { Heart } from 'lucide-react'
import { useRef } from 'react'
import type { FavoriteCartController } from '#/checkout/controllers/cart/FavoriteCartController'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { IconButton } from '#/core/components/IconButton'
import { explainMissingAppFiles } from '#/routes/dialogs'

/** A button that saves all products of the cart as favourites. */
export function FavoriteCart({ products }: { products: ItensProductResumeOrderModel[] }) {
  // Kept in a ref, so the same controller serves later clicks and creating it causes no redraw.
  const controller = useRef<FavoriteCartController>(null)

  async function saveAsFavorites() {
    // A failed download becomes undefined, so the customer gets an explanation instead of an
    // unhandled rejection.
    const module = await import('#/checkout/controllers/cart/FavoriteCartController').catch(() => undefined)
    if (!module) return explainMissingAppFiles()
    controller.current ??= new module.FavoriteCartController()
    await controller.current.saveAsFavorites(products)
  }

  return (
    <IconButton label="Salvar nos favoritos" onClick={() => void saveAsFavorites()}>
      <Heart size={22} />
    </IconButton>
  )
}
