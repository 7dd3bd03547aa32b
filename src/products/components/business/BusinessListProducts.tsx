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

/** The chosen kit's products by category, and what they cost together. */
export function BusinessListProducts({ controller }: Props) {
  const { value, listProducts, isLoadingList: isLoading, listFailure: failure, loadList: load } = controller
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
  const { listProducts } = controller
  const [open, setOpen] = useState<number[]>([])
  const panels = listProducts.map(({ idCategory, nameCategory, products }) => ({
    header: `${nameCategory} (${products.length})`,
    isOpen: open.includes(idCategory),
    body: products.map(product => (
      <ProductBuildBusinessDetailTile key={product.codItem} controller={controller} product={product} />
    )),
  }))

  function toggle(position: number) {
    const { idCategory } = listProducts[position]!
    setOpen(open.includes(idCategory) ? open.filter(id => id !== idCategory) : [...open, idCategory])
  }

  return (
    <SlideConfiguration>
      <ExpansionPanelList panels={panels} onExpansion={toggle} />
    </SlideConfiguration>
  )
}

function Totals({ controller: { kit, totalProducts, price, isLoadingPrice, getPriceTotalProducts } }: Props) {
  return (
    <footer className={styles.totals}>
      <p>
        <b>ID LISTA: #{kit}</b>
        {totalProducts} {totalProducts < 2 ? 'PRODUTO' : 'PRODUTOS'}
      </p>
      {price ? (
        <p>
          <b>VALOR TOTAL: {formatMoney(price.cash)}</b>
          ou {formatMoney(price.installments * price.installment)} em
          <br />
          {price.installments} x {formatMoney(price.installment)} no cartão
        </p>
      ) : isLoadingPrice ? (
        <Skeleton height={60} width={180} />
      ) : (
        <p>
          Valor indisponível
          <button type="button" onClick={() => void getPriceTotalProducts()}>
            Recarregar
          </button>
        </p>
      )}
    </footer>
  )
}
