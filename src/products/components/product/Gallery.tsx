import { Share2, Truck } from 'lucide-react'
import { useState } from 'react'
import { useUser } from '#/appConfig/useScope'
import { Carousel } from '#/core/components/Carousel'
import { IconButton } from '#/core/components/IconButton'
import { ProductImage } from '#/core/components/ProductImage'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { shareProduct } from '#/products/controllers/product/shareProduct'
import { push } from '#/routes/stack'
import { FavoriteProductDetail } from '#/user/components/favorites/FavoriteProductDetail'
import styles from './Gallery.module.css'
import type { ProductPageFields } from './productPageFields'

type Props = {
  controller: ProductDetailController
  fields: ProductPageFields
}

/** The photos of a product. A tap opens them in full size. */
export function Gallery({ controller, fields: { images, title, freeShippingText } }: Props) {
  const { product, isInStock } = controller
  const { user } = useUser()
  const [shownImage, setShownImage] = useState(0)
  const isDiscontinued = !!product?.isSoldOut && product.outOfLine
  const seal = product?.urlImageSelo
  const isLastImage = shownImage === images.length - 1
  const isSealVisible = seal && isInStock && user && isLastImage
  const canShare = isInStock || (product && !product.ppl.isOutlet)
  const canBeFavorite = product && (isInStock || !product.ppl.isOutlet || !product.outOfLine)

  function updateSealVisibility(newImage: number) {
    // `shownImage` only decides whether to show the seal, a badge on the last photo. Without a seal, don't redraw the gallery.
    if (seal) setShownImage(newImage)
  }

  function openPicture(initialIndex: number) {
    // until the product is loaded, the gallery shows only the card's picture, which doesn't open in full size
    const hasProductPhotos = !!product?.images.length
    // the photos of a discontinued product are only shown small and grey
    const canOpen = hasProductPhotos && !isDiscontinued
    if (canOpen) void push('GalleryPhotoPage', { images, initialIndex })
  }

  return (
    <div className={styles.gallery} data-unavailable={isDiscontinued} data-expected={!product}>
      {freeShippingText && (
        <p className={styles.freeShipping}>
          <Truck size={16} aria-hidden />
          <span>
            <b>FRETE GRÁTIS </b>
            {freeShippingText.replaceAll('FRETE GRÁTIS - ', '').replace('FRETE GRÁTIS', '')}
          </span>
        </p>
      )}
      <Carousel label="Fotos do produto" isEndless onShow={updateSealVisibility}>
        {(images.length ? images : ['']).map((image, position) => (
          <button
            // biome-ignore lint/suspicious/noArrayIndexKey: so the product's first photo replaces that of the card without flickering
            key={position}
            type="button"
            className={styles.picture}
            aria-label={`Foto ${position + 1} de ${title}`}
            onClick={() => openPicture(position)}
          >
            <ProductImage src={image} alt="" isFirst={position === 0} />
          </button>
        ))}
      </Carousel>
      <div className={styles.actions} data-below-band={!!freeShippingText}>
        {canShare && (
          <IconButton label="Compartilhar" onClick={() => void shareProduct(controller)}>
            <Share2 size={20} />
          </IconButton>
        )}
        {canBeFavorite && <FavoriteProductDetail product={product} />}
      </div>
      {isSealVisible && <img src={seal} alt="" className={styles.seal} />}
    </div>
  )
}
