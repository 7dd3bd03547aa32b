/*
 * Shows all the products it is given under the shelf's title, without a request of its own. Each
 * is converted to the card's model while rendering, and codProduto must be unique because it is
 * the key.
 */
import { TopBar } from '#/core/components/TopBar'
import { ChooseGenericCard } from '#/products/components/card/ChooseGenericCard'
import type { ProductHomeModel } from '#/products/models/home/ProductHomeModel'
import { toProductCardModel } from '#/products/models/home/toProductCardModel'

/** Every product of one of the home's shelves. */
export function ShowCaseSeeMorePage({ title, products }: { title: string; products: ProductHomeModel[] }) {
  return (
    <>
      <TopBar />
      <main>
        <h2>{title}</h2>
        {products.map(product => (
          <ChooseGenericCard key={product.codProduto} product={toProductCardModel(product)} from="seeMore" />
        ))}
      </main>
    </>
  )
}
