/*
 * Shows the product's photos in a carousel that starts at the given one, each photo zoomable. The
 * larger version is found by swapping a folder in the address; an address without that folder is
 * used as it is.
 */
import { Carousel } from '#/core/components/Carousel'
import { TopBar } from '#/core/components/TopBar'
import { ZoomablePhoto } from '#/products/components/product/ZoomablePhoto'
import styles from './GalleryPhotoPage.module.css'

type Props = {
  images: string[]
  initialIndex: number
}

export const GalleryPhotoPage = ({ images, initialIndex }: Props) => (
  <>
    <TopBar title="Voltar" />
    <main data-is-wide className={styles.page}>
      <Carousel label="Fotos do produto" startIndex={initialIndex}>
        {images.map(image => (
          <div key={image} className={styles.photo}>
            {/* the folder "256" contains small versions of the photos */}
            <ZoomablePhoto src={image.replaceAll('/256/', '/IMAGENS/')} />
          </div>
        ))}
      </Carousel>
    </main>
  </>
)
