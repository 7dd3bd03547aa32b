import { Heart } from 'lucide-react'
import { useEffect } from 'react'
import { useUser } from '#/appConfig/useScope'
import { useController } from '#/core/ChangeNotifier'
import { IconButton } from '#/core/components/IconButton'
import { preloadDialogs } from '#/routes/dialogs'
import { useIsOnTop, useReturn } from '#/routes/useReturn'
import { type FavoritableProduct, FavoriteProductController } from '#/user/controllers/favorites/FavoriteProductController'

/** Whether the product is among the favourites. A tap changes that. */
export function FavoriteProductDetail({ product }: { product: FavoritableProduct }) {
  const { user } = useUser()
  const isGuest = !user
  useEffect(() => {
    if (isGuest) preloadDialogs('ConfirmationAlertDialog')
    else preloadDialogs('AddProductToFavoristeList', 'ConfirmationAddToListAlertDialog')
  }, [isGuest])
  return <FavoriteButton key={`${user?.idClient} ${product.productId}`} product={product} />
}

function FavoriteButton({ product }: { product: FavoritableProduct }) {
  const isSeen = useIsOnTop()
  // whoever signs in on the way to the delivery waits for that, and not for the heart of a page below
  const { isFavorite, toggle, getCheckFavorite } = useController(() => new FavoriteProductController(product, isSeen))
  useReturn(getCheckFavorite)
  return (
    <IconButton
      label={isFavorite ? 'Remover dos favoritos' : 'Adicionar aos favoritos'}
      disabled={isFavorite === undefined}
      // at once, not when the service has answered
      onClick={() => void toggle()}
    >
      <Heart size={20} color={isFavorite ? 'var(--primary)' : undefined} fill={isFavorite ? 'var(--primary)' : 'none'} />
    </IconButton>
  )
}
