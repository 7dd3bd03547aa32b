/*
 * Draws the page from the controller's `unavailable` data, which holds the old product along with
 * its replacements, and not from `product` as the sold-out blocks do. `UnavailableProductInfo`
 * shows pictures, title, brand and seller without any way to buy. `Alternatives` gets the
 * suggestions and opens them with `openSimilarProduct`, where `OutOfStockBlock` passes
 * `trackAndOpenSimilarProduct`.
 */
import { Carousel } from '#/core/components/Carousel'
import { ProductImage } from '#/core/components/ProductImage'
import { openSimilarProduct } from '#/products/controllers/product/openSimilarProduct'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import type { ProductUnavailableModel } from '#/products/models/ProductUnavailableModel'
import { push } from '#/routes/stack'
import gallery from '../Gallery.module.css'
import info from '../ProductCardInfo.module.css'
import { RateProduct } from '../RateProduct'
import { UnavailableNotice } from '../UnavailableNotice'
import { Alternatives } from './Alternatives'
import styles from './ProductUnavailable.module.css'

/** The page of a product that the store no longer sells, with products to buy instead. */
export function ProductUnavailable({ controller: { unavailable } }: { controller: ProductDetailController }) {
  // Nothing is drawn until the controller has this data, so the fields below can be read without
  // further checks.
  if (!unavailable) return null
  const { productUnavailable, similarProduct, similarProducts } = unavailable
  return (
    <div className={styles.page}>
      <UnavailableProductInfo product={productUnavailable} />
      <Alternatives similarProduct={similarProduct} similarProducts={similarProducts} onOpenSimilar={openSimilarProduct} />
    </div>
  )
}

/**
 * Shows the facts about the old product, with links to its brand and seller where these are known.
 */
function UnavailableProductInfo({ product }: { product: ProductUnavailableModel }) {
  const { images, title, idSku, nameBrand, mktplaceIn } = product
  // A product without images gets a list with one empty entry, so the carousel still has one
  // slide. The brand button stays visible without a brand, since it also shows the product code,
  // but is disabled. Without `mktplaceIn` the store itself counts as the seller: its name is
  // shown, and the button is disabled because there is no seller page to open.
  return (
    <section className={info.info}>
      <div className={gallery.gallery} data-unavailable>
        <Carousel label="Fotos do produto" isEndless>
          {(images.length ? images : ['']).map((image, position) => (
            <div key={image} className={gallery.picture}>
              <ProductImage src={image} alt={`Foto ${position + 1} de ${title}`} isFirst={position === 0} />
            </div>
          ))}
        </Carousel>
      </div>
      <div className={info.words}>
        <UnavailableNotice>Que pena! Produto está indisponível</UnavailableNotice>
        <h2 className={`${info.title} ${styles.title}`}>{title}</h2>
        <div className={info.facts}>
          <RateProduct product={product} />
          <button
            type="button"
            className={info.code}
            disabled={!nameBrand}
            onClick={() => void push('SearchPage', { brand: nameBrand })}
          >
            Cod. {idSku} <b>{nameBrand}</b>
          </button>
        </div>
        <button
          type="button"
          className={info.seller}
          disabled={!mktplaceIn}
          onClick={() => mktplaceIn && void push('SellerPage', { id: mktplaceIn.urlSeller })}
        >
          Vendido e entregue por <b>{mktplaceIn ? mktplaceIn.companyName : 'Torvale'}</b>
        </button>
      </div>
    </section>
  )
}
