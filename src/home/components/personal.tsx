/*
 * Draws the shelves that depend on what one customer has done. The exported widgets pick a list, a
 * title and a `Reference` component, and `PersonalShelf` does the rest: it checks that the shelves
 * belong to the signed-in customer, then shows the reference product above the similar ones. A
 * shelf is itself a `ProductShowCaseModel`, so the same object serves as the reference product and
 * as the holder of `products`.
 */
import { CreditCard } from 'lucide-react'
import type { ComponentType } from 'react'
import { useUser } from '#/appConfig/useScope'
import { Points } from '#/core/components/Points'
import { formatMoney } from '#/core/utils/money'
import { trackAndOpenProduct } from '#/home/controllers/openShelfProduct'
import type { ProductShowCaseModel } from '#/home/models/ProductShowCaseModel'
import { Card, CardTitle } from '#/products/components/card/Card'
import { CashPrice, OldPrice } from '#/products/components/card/prices'
import { ZunoFromProductCard } from '#/products/components/card/ZunoFromProductCard'
import { openProduct } from '#/products/controllers/openProduct'
import { Block } from './Block'
import { CardProductShowCase } from './CardProductShowCase'
import { FreeShipping, hasFreeShipping } from './FreeShipping'
import { LazyShelf } from './LazyShelf'
import styles from './personal.module.css'
import { ShelfPrices } from './ShelfPrices'
import { SideBySide } from './SideBySide'
import { useHomeValue } from './useHomeValue'

/** Draws the product that a shelf's recommendations are based on, for example one that the customer has visited. */
type Reference = ComponentType<{ product: ProductShowCaseModel }>

export function WidgetYouVisited() {
  const shelves = useHomeValue(home => home.listYouVisited)
  return <PersonalShelf shelves={shelves} title="Você visitou" Reference={HorizontalProductHome} />
}

export function WidgetAlmostBought() {
  const shelves = useHomeValue(home => home.listAlmostBought)
  return <PersonalShelf shelves={shelves} title="Você quase comprou" Reference={HorizontalProductHome} />
}

/**
 * Uses `BoughtProduct` because this card differs from the other two: it opens the product with
 * `openProduct` instead of `trackAndOpenProduct`, and shows no old price or free shipping.
 */
export function WidgetYouBought() {
  const shelves = useHomeValue(home => home.listYouBought)
  return <PersonalShelf shelves={shelves} title="Você comprou" Reference={BoughtProduct} />
}

/**
 * `shelves` may be empty, and only its first entry is drawn. `Reference` is passed as a component,
 * not as an element, because the product it needs is known only after that entry has been checked.
 */
interface Props {
  shelves: ProductShowCaseModel[]
  title: string
  Reference: Reference
}

/** A product that the customer has viewed, bought or left in the cart, and similar ones. Shown only to that customer. */
function PersonalShelf({ shelves, title, Reference }: Props) {
  const [shelf] = shelves
  const { user } = useUser()
  // The customer for whom the controller holds the personal lists. It is compared on each draw, so
  // the shelves vanish as soon as another customer signs in, even if the lists are still filled.
  const owner = useHomeValue(home => home.shelvesOwner)
  // `!!user` comes first, so a guest is never the owner, even if `owner` is undefined too.
  const isOwner = !!user && user.idClient === owner
  // Without similar products the reference product isn't shown either. If `codProduto` is 0, there
  // is no reference product, and only the similar ones appear below.
  if (!shelf?.products.length || !isOwner) return null
  return (
    <LazyShelf height={640}>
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
    </LazyShelf>
  )
}

/**
 * The discount is rounded down, so 12.7 is passed on as 12 and the price never promises more than
 * the real saving.
 */
function HorizontalProductHome({ product }: { product: ProductShowCaseModel }) {
  return (
    <Card>
      {hasFreeShipping(product) && <FreeShipping product={product} isFilled />}
      <SideBySide image={product.image}>
        <CardTitle onOpen={() => trackAndOpenProduct(product, { termPrice: product.installmentPaymentValue, seller: null })}>
          {product.name}
        </CardTitle>
        <OldPrice amount={product.precoDe} discount={Math.floor(product.descontoPromocao)} />
        <ShelfPrices product={product} />
        <Points kind="home" points={product.pontosAVista} />
      </SideBySide>
      {product.entregaZuno && <ZunoFromProductCard />}
    </Card>
  )
}

/**
 * The saving appears only from 1 percent on: 12.7 gives "- 12 %", whereas 0.6 would be rounded
 * down to a pointless 0 and is left out.
 */
function BoughtProduct({ product }: { product: ProductShowCaseModel }) {
  return (
    <Card>
      <SideBySide image={product.image}>
        {product.descontoPromocao >= 1 && <p className={styles.saved}>- {Math.floor(product.descontoPromocao)} %</p>}
        <CardTitle onOpen={() => openProduct(product.codProduto)}>{product.name}</CardTitle>
        <CashPrice amount={product.billetPrice} />
        <p className={styles.installments}>
          <CreditCard size={16} aria-hidden />
          {product.installmentPaymentQuantity} x {formatMoney(product.installmentPaymentValue)} no cartão
        </p>
        <Points kind="home" points={product.pontosAVista} />
      </SideBySide>
    </Card>
  )
}
