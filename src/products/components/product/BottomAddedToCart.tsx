import { CircleCheck, X } from 'lucide-react'
import { Suspense, use, useEffect } from 'react'
import { ButtonBackgroundColorWidget } from '#/core/components/ButtonBackgroundColorWidget'
import { Carousel } from '#/core/components/Carousel'
import { IconButton } from '#/core/components/IconButton'
import { ProductImage } from '#/core/components/ProductImage'
import { Skeleton } from '#/core/components/Skeleton'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { ProductsCartAnimationModel } from '#/products/models/ProductsCartAnimationModel'
import type { DialogProps } from '#/routes/dialogs'
import { preloadPagesWhenIdle, push } from '#/routes/stack'
import styles from './BottomAddedToCart.module.css'
import { CardProductsAnimation } from './CardProductsAnimation'

export type BottomAddedToCartParams = {
  product: ProductDetailModel
  /** How many products were added at once. Left out if it was only `product`. */
  qtdProducts?: number
  /** The sheet opens while these are still loading. If that fails, the promise must give an empty list, not reject. */
  recommendations: Promise<ProductsCartAnimationModel[]>
}

/** The sheet that opens after products were added to the cart. It recommends other products that go with them. */
export function BottomAddedToCart({ product, qtdProducts = 1, recommendations, close }: DialogProps<BottomAddedToCartParams>) {
  useEffect(() => preloadPagesWhenIdle('CartPage'), [])
  function closeAndOpenCart() {
    close()
    void push('CartPage')
  }

  return (
    <div className={styles.sheet}>
      <section className={styles.added}>
        <div className={styles.picture}>
          <ProductImage src={product.images[0]} alt="" isFirst />
          {qtdProducts > 1 && <span className={styles.more}>+ {qtdProducts - 1}</span>}
        </div>
        <div className={styles.words}>
          <h2 className={styles.title}>
            <CircleCheck size={18} aria-hidden />
            Adicionado ao carrinho
          </h2>
          <p className={styles.what}>
            {qtdProducts > 1
              ? `${qtdProducts} Produtos foram adicionados ao carrinho`
              : `${product.title} - ${product.reference}`}
          </p>
          <ButtonBackgroundColorWidget tone="purchase" height={44} onClick={closeAndOpenCart}>
            Ir para o carrinho
          </ButtonBackgroundColorWidget>
        </div>
        <IconButton label="Fechar" className={styles.close} onClick={() => close()}>
          <X size={22} />
        </IconButton>
      </section>
      <Suspense fallback={<RecommendationsSkeleton />}>
        <Recommendations recommendations={recommendations} />
      </Suspense>
    </div>
  )
}

function Recommendations({ recommendations }: Pick<BottomAddedToCartParams, 'recommendations'>) {
  const products = use(recommendations)
  if (!products.length) return null
  return (
    <section className={styles.shelf}>
      <h2 className={styles.heading}>Aproveite e leve também!</h2>
      <Carousel label="Aproveite e leve também!" slideWidth={150} gap={12} inset={16}>
        {products.map(product => (
          <CardProductsAnimation key={product.id} product={product} />
        ))}
      </Carousel>
    </section>
  )
}

/** As high as the recommendations, so that the sheet keeps its height when they arrive. */
const RecommendationsSkeleton = () => (
  <div className={styles.shelf} aria-hidden>
    <p className={styles.heading}>Aproveite e leve também!</p>
    <div className={styles.waiting}>
      <Skeleton height={180} width={150} />
      <Skeleton height={180} width={150} />
      <Skeleton height={180} width={150} />
    </div>
  </div>
)
