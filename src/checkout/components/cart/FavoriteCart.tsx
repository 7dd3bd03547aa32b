import { Heart } from 'lucide-react'
import { useRef } from 'react'
import type { FavoriteCartController } from '#/checkout/controllers/cart/FavoriteCartController'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { IconButton } from '#/core/components/IconButton'

/** Puts everything in the cart among the favourites. */
export function FavoriteCart({ products }: { products: ItensProductResumeOrderModel[] }) {
  const controller = useRef<FavoriteCartController>(null)

  async function save() {
    const { FavoriteCartController } = await import('#/checkout/controllers/cart/FavoriteCartController')
    controller.current ??= new FavoriteCartController()
    await controller.current.save(products)
  }

  return (
    <IconButton label="Salvar nos favoritos" onClick={() => void save()}>
      <Heart size={22} />
    </IconButton>
  )
}
