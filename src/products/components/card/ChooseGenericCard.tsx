import { memo, useLayoutEffect, useRef, useState } from 'react'
import type { From } from '#/core/models/From'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { showInfo } from '#/core/OurSnackbar'
import { addToCartOrOpenProduct } from '#/products/controllers/card/addToCartOrOpenProduct'
import { stack } from '#/routes/stack'
import { GenericProductCard } from './GenericProductCard'
import { LoadingAddToCart } from './LoadingAddToCart'

type Props = {
  product: ProductCardModel
  from: From
  /** True if the card is visible without scrolling. Its picture then loads first. */
  isFirst?: boolean
}

/** The card of a product in a list. `from` names the list, and decides which prices and buttons the card has. */
export const ChooseGenericCard = memo(({ product, from, isFirst }: Props) => {
  const [isConfirmationShown, setConfirmationShown] = useState(false)
  const isMounted = useRef(true)

  // A new filter or search may remove the card while its product is being added. `addToCartAndConfirm` must notice this at once,
  // so this can't be a `useEffect`: its cleanup runs only after the next paint.
  useLayoutEffect(
    () => () => {
      isMounted.current = false
    },
    [],
  )

  async function addToCartAndConfirm() {
    const pageIdAtTap = stack.top?.id
    const isAdded = await addToCartOrOpenProduct(product)
    if (!isAdded) return
    const isCardVisible = isMounted.current && pageIdAtTap === stack.top?.id
    if (isCardVisible) setConfirmationShown(true)
    else showInfo('Adicionado ao carrinho')
  }

  return (
    <>
      <GenericProductCard
        product={product}
        isFirst={isFirst}
        seeMoreStyle={from === 'seeMore'}
        onAddToCart={from === 'search' || from === 'seller' ? addToCartAndConfirm : undefined}
      />
      {isConfirmationShown && <LoadingAddToCart onEnd={() => setConfirmationShown(false)} />}
    </>
  )
})

export const createCardRenderer = (from: From) => (product: ProductCardModel, isFirst: boolean) => (
  <ChooseGenericCard product={product} from={from} isFirst={isFirst} />
)
