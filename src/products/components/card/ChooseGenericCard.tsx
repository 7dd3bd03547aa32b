import { memo, useLayoutEffect, useRef, useState } from 'react'
import type { From } from '#/core/models/From'
import type { ProductCardModel } from '#/core/models/ProductCardModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { addCardToCart } from '#/products/controllers/card/addCardToCart'
import { stack } from '#/routes/stack'
import { GenericProductCard } from './GenericProductCard'
import { LoadingAddToCart } from './LoadingAddToCart'

type Props = {
  product: ProductCardModel
  from: From
  /** Among the first that a customer sees: its picture doesn't wait. */
  isFirst?: boolean
}

/** The card of a product, as the place asks for that it is listed in. */
export const ChooseGenericCard = memo(({ product, from, isFirst }: Props) => {
  const [isConfirming, setConfirming] = useState(false)
  const isListed = useRef(true)

  // a filter or another search may take the card away while its product is on the way; a plain effect learns of it a frame later
  useLayoutEffect(
    () => () => {
      isListed.current = false
    },
    [],
  )

  async function add() {
    const page = stack.top?.id
    if (!(await addCardToCart(product))) return
    if (isListed.current && page === stack.top?.id) setConfirming(true)
    else OurSnackbar.snackBarOf(false, 'Adicionado ao carrinho')
  }

  return (
    <>
      <GenericProductCard
        product={product}
        isFirst={isFirst}
        seeMoreStyle={from === 'seeMore'}
        onAddToCart={from === 'search' || from === 'seller' ? add : undefined}
      />
      {isConfirming && <LoadingAddToCart onEnd={() => setConfirming(false)} />}
    </>
  )
})

/** For a grid of products. */
export const createCardRenderer = (from: From) => (product: ProductCardModel, isFirst: boolean) => (
  <ChooseGenericCard product={product} from={from} isFirst={isFirst} />
)
