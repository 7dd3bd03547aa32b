import { Heart } from 'lucide-react'
import { useRef } from 'react'
import type { FavoriteCartController } from '#/checkout/controllers/cart/FavoriteCartController'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { IconButton } from '#/core/components/IconButton'
import { OurSnackbar } from '#/core/OurSnackbar'

/** A button that saves all products of the cart as favourites. */
export function FavoriteCart({ products }: { products: ItensProductResumeOrderModel[] }) {
  const controller = useRef<FavoriteCartController>(null)

  const saveAsFavorites = () =>
    import('#/checkout/controllers/cart/FavoriteCartController').then(
      ({ FavoriteCartController }) => {
        controller.current ??= new FavoriteCartController()
        return controller.current.saveAsFavorites(products)
      },
      () => OurSnackbar.snackBarOf(true, 'Sem conexão com internet'),
    )

  return (
    <IconButton label="Salvar nos favoritos" onClick={() => void saveAsFavorites()}>
      <Heart size={22} />
    </IconButton>
  )
}
