import { Heart } from 'lucide-react'
import { useEffect } from 'react'
import { useUser } from '#/appConfig/useScope'
import { useController } from '#/core/ChangeNotifier'
import { IconButton } from '#/core/components/IconButton'
import { preloadDialogsWhenIdle } from '#/routes/dialogs'
import { useIsPageOnTop, useOnReturnToPage } from '#/routes/useOnReturnToPage'
import { type FavoritableProduct, FavoriteProductController } from '#/user/controllers/favorites/FavoriteProductController'

/**
 * The heart button, filled if the product is a favourite. If the customer has several lists, a tap asks which of them should
 * contain the product.
 */
export function FavoriteProductDetail({ product }: { product: FavoritableProduct }) {
  const { user } = useUser()
  const isGuest = !user
  useEffect(() => {
    if (isGuest) preloadDialogsWhenIdle('ConfirmationAlertDialog')
    else preloadDialogsWhenIdle('AddProductToFavoristeList', 'ConfirmationAddToListAlertDialog')
  }, [isGuest])
  return <FavoriteButton key={`${user?.idClient} ${product.productId}`} product={product} />
}

function FavoriteButton({ product }: { product: FavoritableProduct }) {
  const isOnTop = useIsPageOnTop()
  // While another page covers this one, the button doesn't load whether the product is a favourite. Otherwise, the buttons of all
  // covered pages would load this after a sign-in, and delay the requests of the visible page.
  const { isFavorite, toggleFavorite, getCheckFavorite } = useController(() => new FavoriteProductController(product, isOnTop))
  useOnReturnToPage(getCheckFavorite)
  return (
    <IconButton
      label={isFavorite ? 'Remover dos favoritos' : 'Adicionar aos favoritos'}
      disabled={isFavorite === undefined}
      onClick={() => void toggleFavorite()}
    >
      <Heart size={20} color={isFavorite ? 'var(--primary)' : undefined} fill={isFavorite ? 'var(--primary)' : 'none'} />
    </IconButton>
  )
}
