/*
 * Shows the products of the selected kit in panels that open by category, with the number of
 * products and the total price below. All data comes from the controller, which every component
 * here receives whole; the only local state is which categories are open. Products and price load
 * separately, so the list can be visible while the price is still loading or has failed.
 */
import { useState } from 'react'
import { AsyncContent } from '#/core/components/AsyncContent'
import { ExpansionPanelList } from '#/core/components/ExpansionPanelList'
import { Panel } from '#/core/components/Panel'
import { Skeleton } from '#/core/components/Skeleton'
import { SlideConfiguration } from '#/core/components/SlideItem'
import { formatMoney } from '#/core/utils/money'
import type { BusinessPageController } from '#/products/controllers/business/BusinessPageController'
import styles from './BusinessListProducts.module.css'
import { ProductBuildBusinessDetailTile } from './ProductBuildBusinessDetailTile'

type Props = { controller: BusinessPageController }

/** The products of the selected kit by category, and their total price. */
export function BusinessListProducts({ controller }: Props) {
  // While the products load or after a failure, the loader gets `undefined` instead of
  // `listProducts`, so that an old or empty list isn't taken for the result.
  const { value, listProducts, isLoadingProducts: isLoading, productsFailure: failure, loadKitProducts: load } = controller
  return (
    <section className={styles.list}>
      <h2 className={styles.heading}>SUA NOVA {value?.group.name.toUpperCase()}</h2>
      <AsyncContent
        loader={{ value: isLoading || failure ? undefined : listProducts, isLoading, failure, load }}
        skeleton={<Skeleton height={160} />}
      >
        {listProducts =>
          listProducts.length ? (
            <Panel isPadded={false}>
              <Categories controller={controller} />
              <Totals controller={controller} />
            </Panel>
          ) : (
            <Panel title="Nenhum Produto cadastrado para essa lista!">{null}</Panel>
          )
        }
      </AsyncContent>
    </section>
  )
}

function Categories({ controller }: Props) {
  const { listProducts: categories } = controller
  // Holds category ids, not positions, so the same categories stay open if the list changes.
  // Several can be open at once, and all start closed.
  const [openCategories, setOpenCategories] = useState<number[]>([])
  const panels = categories.map(({ idCategory, nameCategory, products }) => ({
    header: `${nameCategory} (${products.length})`,
    isOpen: openCategories.includes(idCategory),
    body: products.map(product => (
      <ProductBuildBusinessDetailTile key={product.codItem} controller={controller} product={product} />
    )),
  }))

  function toggleCategory(position: number) {
    // The position fits `categories` because `panels` has one entry per category in the same
    // order.
    const { idCategory } = categories[position]!
    const isOpen = openCategories.includes(idCategory)
    setOpenCategories(isOpen ? openCategories.filter(id => id !== idCategory) : [...openCategories, idCategory])
  }

  return (
    <SlideConfiguration>
      <ExpansionPanelList panels={panels} onExpansion={toggleCategory} />
    </SlideConfiguration>
  )
}

function Totals({ controller }: Props) {
  const { kit, totalProducts } = controller
  return (
    <footer className={styles.totals}>
      <p>
        <b>ID LISTA: #{kit}</b>
        {totalProducts} {totalProducts < 2 ? 'PRODUTO' : 'PRODUTOS'}
      </p>
      <TotalPrice controller={controller} />
    </footer>
  )
}

function TotalPrice({ controller: { price, isLoadingPrice, getPriceTotalProducts: reloadPrice } }: Props) {
  // Checked before `isLoadingPrice`, so a price that is already there stays visible during a
  // reload. The card total is calculated: 10 instalments of R$ 102,39 give R$ 1.023,90.
  if (price) {
    return (
      <p>
        <b>VALOR TOTAL: {formatMoney(price.cash)}</b>
        ou {formatMoney(price.installmentCount * price.installmentPrice)} em
        <br />
        {price.installmentCount} x {formatMoney(price.installmentPrice)} no cartão
      </p>
    )
  }
  // With neither a price nor a running request, only the button to reload is left.
  if (isLoadingPrice) return <Skeleton height={60} width={180} />
  return (
    <p>
      Valor indisponível
      <button type="button" onClick={() => void reloadPrice()}>
        Recarregar
      </button>
    </p>
  )
}
