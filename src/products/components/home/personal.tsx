/*
 * Draws shelves based on what the customer visited, almost bought or bought. Each exported widget
 * picks a list, a title and the card for the known product, and PersonalShelf shows that card
 * above the suggestions. The shelf is itself a product, with the suggestions in its products
 * field. Before anything is drawn, the signed-in user is compared with the customer for whom the
 * home store holds its data.
 */
import { CreditCard } from 'lucide-react'
import type { ComponentType } from 'react'
import { useUser } from '#/appConfig/useScope'
import { Points } from '#/core/components/Points'
import { money } from '#/core/utils/money'
import { Card, Name } from '#/products/components/card/Card'
import { CashPrice, OldPrice } from '#/products/components/card/prices'
import { ZunoFromProductCard } from '#/products/components/card/ZunoFromProductCard'
import { openReference } from '#/products/controllers/home/openShelfProduct'
import { openProduct } from '#/products/controllers/openProduct'
import type { ProductShowCaseModel } from '#/products/models/home/ProductShowCaseModel'
import { Block } from './Block'
import { CardProductShowCase } from './CardProductShowCase'
import { FreeShipping, isSentFree } from './delivery'
import styles from './personal.module.css'
import { ShelfPrices } from './ShelfPrices'
import { SideBySide } from './SideBySide'
import { useHome } from './useHome'
import { WhenNear } from './WhenNear'

/**
 * The card for the known product. PersonalShelf receives it as a component, so that its three
 * callers can share the surrounding layout.
 */
type Reference = ComponentType<{ product: ProductShowCaseModel }>

export function WidgetYouVisited() {
  const shelves = useHome(home => home.listYouVisited)
  return <PersonalShelf shelves={shelves} title="Você visitou" Reference={HorizontalProductHome} />
}

export function WidgetAlmostBought() {
  const shelves = useHome(home => home.listAlmostBought)
  return <PersonalShelf shelves={shelves} title="Você quase comprou" Reference={HorizontalProductHome} />
}

/**
 * Uses a card of its own, which shows the cash price and opens the product by its code.
 */
export function WidgetYouBought() {
  const shelves = useHome(home => home.listYouBought)
  return <PersonalShelf shelves={shelves} title="Você comprou" Reference={BoughtProduct} />
}

interface Props {
  shelves: ProductShowCaseModel[]
  title: string
  Reference: Reference
}

/** A product that the customer knows, then what goes with it. Nobody else sees it. */
function PersonalShelf({ shelves: [shelf], title, Reference }: Props) {
  // Both hooks run before the check below, as React needs the same hooks in each render.
  const { user } = useUser()
  const owner = useHome(home => home.customer)
  // After a change of user the store may still hold the previous customer's shelves, so they stay
  // hidden until both ids match. Without this comparison one customer would see another's
  // products. A shelf without suggestions is left out as well, even if it names a known product.
  if (!shelf?.products.length || !user || user.idClient !== owner) return null
  return (
    <WhenNear height={640}>
      {() => (
        <div className={styles.shelf}>
          {shelf.codProduto > 0 && (
            <Block title={title}>
              <div className={styles.reference}>
                <Reference product={shelf} />
              </div>
            </Block>
          )}
          <Block title="Você também pode gostar">
            <CardProductShowCase products={shelf.products} />
          </Block>
        </div>
      )}
    </WhenNear>
  )
}

/**
 * The card for a visited or almost bought product. It stands alone, so without free shipping it
 * needs no empty strip to line up with neighbours. The discount is rounded down before it is
 * passed on: 12.9 becomes 12.
 */
function HorizontalProductHome({ product }: { product: ProductShowCaseModel }) {
  return (
    <Card>
      {isSentFree(product) && <FreeShipping product={product} isFilled />}
      <SideBySide image={product.image}>
        <Name onOpen={() => openReference(product, product.installmentPaymentValue, null)}>{product.name}</Name>
        <OldPrice amount={product.precoDe} discount={Math.floor(product.descontoPromocao)} />
        <ShelfPrices product={product} />
        <Points kind="home" points={product.pontosAVista} />
      </SideBySide>
      {product.entregaZuno && <ZunoFromProductCard />}
    </Card>
  )
}

/**
 * The card for a product bought before. The saving is tested before it is rounded down, so 0.9
 * shows nothing and 12.7 shows "- 12 %". The threshold of 1 also prevents a "- 0 %".
 */
function BoughtProduct({ product }: { product: ProductShowCaseModel }) {
  return (
    <Card>
      <SideBySide image={product.image}>
        {product.descontoPromocao >= 1 && <p className={styles.saved}>- {Math.floor(product.descontoPromocao)} %</p>}
        <Name onOpen={() => openProduct(product.codProduto)}>{product.name}</Name>
        <CashPrice amount={product.billetPrice} />
        <p className={styles.installments}>
          <CreditCard size={16} aria-hidden />
          {product.installmentPaymentQuantity} x {money(product.installmentPaymentValue)} no cartão
        </p>
        <Points kind="home" points={product.pontosAVista} />
      </SideBySide>
    </Card>
  )
}
