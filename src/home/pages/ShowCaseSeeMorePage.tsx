/*
 * Converts the products it receives into card models and lays them out in a grid under the shelf's
 * title. It loads nothing itself, so the caller must pass the complete list.
 */
import { useMemo } from 'react'
import { TopBar } from '#/core/components/TopBar'
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import { toProductCardModel } from '#/home/models/toProductCardModel'
import { createCardRenderer } from '#/products/components/card/ChooseGenericCard'
import { CustomGridviewProducts } from '#/products/components/grid/CustomGridviewProducts'
import styles from './ShowCaseSeeMorePage.module.css'

/** Shows all products of one shelf of the home. */
export function ShowCaseSeeMorePage({ title, products }: { title: string; products: ProductHomeModel[] }) {
  // Keeps the same `cards` array until `products` is another array; changing that array in place
  // wouldn't update the grid.
  const cards = useMemo(() => products.map(toProductCardModel), [products])
  return (
    <>
      <TopBar />
      <main data-is-wide>
        <h1 className={styles.title}>{title}</h1>
        <CustomGridviewProducts renderCard={createCardRenderer('seeMore')} products={cards} />
      </main>
    </>
  )
}
